import { useEffect, useLayoutEffect, useRef } from 'react';
import type { Listenable } from '#base/notifier.ts';
import { useWhenSeen } from '#services/tab-page.tsx';
import { useMotionSettings } from '#ui/motion/activity.tsx';
import { useSkin } from '#ui/skin/use-skin.ts';
import { useTextLanguage } from '#ui/text/use-text-language.ts';
import styles from './ring.module.css';
import { type RingScene, RingShow } from './ring-show.ts';

interface RingCanvasProps<Shown> extends Omit<RingScene<Shown>, 'skin' | 'language'> {
  /** All that tells of something that moves. */
  readonly moving?: readonly Listenable[];
}

/** The picture of a ring, turning or still. It reaches a little out of its square box. */
export function RingCanvas<Shown>({ moving, ...scene }: RingCanvasProps<Shown>) {
  const shownSkin = useSkin();
  const { blend } = shownSkin;
  // While skins fade, letters change once and not on every step.
  const skin = useWhenSeen(blend ? (blend.share < 0.5 ? blend.from : blend.to) : shownSkin);
  const language = useTextLanguage();
  const { active } = useMotionSettings();
  const canvas = useRef<HTMLCanvasElement>(null);
  const show = useRef<RingShow<Shown>>(undefined);

  useLayoutEffect(() => {
    const opened = new RingShow<Shown>(canvas.current!);
    show.current = opened;
    return () => opened.close();
  }, []);
  useLayoutEffect(() => show.current!.play({ ...scene, skin, language }));
  useEffect(() => show.current!.setActive(active), [active]);
  useEffect(() => {
    const stops = (moving ?? []).map((thing) => thing.listen(() => show.current?.moved()));
    return () => {
      for (const stop of stops) stop();
    };
  }, [moving]);

  return <canvas ref={canvas} className={styles.canvas} aria-hidden />;
}
