import { type ReactNode, startTransition, useEffect, useState } from 'react';
import { loadedPart, loadPart } from '#platform/load-part.ts';
import { useServices } from '#services/use-services.ts';
import { ActivityScope } from '#ui/motion/activity.tsx';
import { motionDuration } from '#ui/motion/reduced-motion.ts';
import { useValue } from '#ui/use-value.ts';
import styles from './first-run.module.css';
import { loadIntroduction } from './follow-introduction.ts';
import { markIntroSeen } from './introduction-seen.ts';

const fadeMs = 320;

/** The main pages, and over them the introduction for as long as somebody needs it. */
export function FirstRun({ children }: { readonly children: ReactNode }) {
  const { shell } = useServices();
  const isShowing = useValue(shell.isIntroducing);
  const [isThere, setThere] = useState(isShowing);
  const [isBuilt, setBuilt] = useState(!isShowing);
  useEffect(() => {
    if (isShowing) return;
    const timer = setTimeout(() => setThere(false), motionDuration(fadeMs));
    return () => clearTimeout(timer);
  }, [isShowing]);
  return (
    <>
      {/* A second tap on the last button must not reach what comes from below it. */}
      <div className={styles.below} inert={isShowing || isThere}>
        <ActivityScope active={!isShowing}>{(isBuilt || !isShowing) && children}</ActivityScope>
      </div>
      {isThere && (
        <div className={styles.over} inert={!isShowing} data-gone={!isShowing || undefined}>
          {/* While a scene plays there is no time for what lies below it. */}
          <Introduction onRest={() => startTransition(() => setBuilt(true))} />
        </div>
      )}
    </>
  );
}

/** Where its files don't come, nobody waits for them. */
function Introduction({ onRest }: { readonly onRest: () => void }) {
  const services = useServices();
  const { shell, platform } = services;
  const [part, setPart] = useState(() => loadedPart(loadIntroduction));
  useEffect(() => {
    loadPart(loadIntroduction).then(setPart, (error) => {
      console.warn('The introduction did not load:', error);
      shell.isIntroducing.value = false;
    });
  }, [shell]);
  if (!part) return null;
  const finish = () => {
    shell.isIntroducing.value = false;
    markIntroSeen(services, platform.clock.now()).catch((error) =>
      console.warn('It could not be stored that the introduction was seen:', error),
    );
  };
  return <part.FirstRunIntro onRest={onRest} onDone={finish} />;
}
