/*
 * Shows the light behind an imitation dock, with a button for each mood and two that open and
 * narrow the dock. The mood and both shares live in objects made once and changed in place, so a
 * tap renders nothing here, and whoever holds them has to listen. The dock handed to the light
 * joins those shares with the measured place of a plain element on the page.
 */
import { useRef, useState } from 'react';
import { ValueNotifier } from '#base/notifier.ts';
import { useServices } from '#services/use-services.ts';
import { SampleButton } from '#ui/catalogue/sample.tsx';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { AskGlow } from './ask-glow.tsx';
import type { AskGlowMood, AskGlowState } from './ask-glow-model.ts';
import styles from './glow.catalogue.module.css';
import type { GlowDock } from './glow-show.ts';

const moods: readonly AskGlowMood[] = ['idle', 'waiting', 'answered', 'calm'];

/** The light in each mood, behind a dock that opens and narrows. */
function GlowPage() {
  const { clock } = useServices().platform;
  const [state] = useState(() => new ValueNotifier<AskGlowState>({ mood: 'idle' }));
  const [expansion] = useState(() => new AnimatedValue());
  const [shrink] = useState(() => new AnimatedValue());
  const box = useRef<HTMLDivElement>(null);
  const [dock] = useState(
    (): GlowDock => ({
      expansion,
      shrink,
      // Measured anew at each call, in window coordinates, so scrolling cannot leave it stale.
      // Before the element is mounted the ref is empty, and the answer is undefined.
      box: () => {
        const place = box.current?.getBoundingClientRect();
        if (!place) return undefined;
        const { left, top, right, bottom } = place;
        return { left, top, right, bottom, topRadius: 29, bottomRadius: 29 };
      },
    }),
  );
  // The present value picks the goal, even in mid-flight: at 0.7 on the way to 1 it turns back to
  // 0, at 0.3 it heads for 1.
  const turn = (value: AnimatedValue) =>
    void value.animateTo(value.value > 0.5 ? 0 : 1, { durationMs: 320 });
  return (
    <div className={styles.page}>
      <AskGlow state={state} dock={dock} />
      <div className={styles.buttons}>
        {moods.map((mood) => (
          <SampleButton
            key={mood}
            testId={`glow-${mood}`}
            onTap={() => {
              // Every mood but idle carries the moment of the tap as its start.
              state.value = mood === 'idle' ? { mood } : { mood, sinceMs: clock.now() };
            }}
          >
            {mood}
          </SampleButton>
        ))}
        <SampleButton testId="glow-type" onTap={() => turn(expansion)}>
          open the dock
        </SampleButton>
        <SampleButton testId="glow-narrow" onTap={() => turn(shrink)}>
          narrow it
        </SampleButton>
      </div>
      <div ref={box} className={styles.dock} />
    </div>
  );
}

export default {
  id: 'glow',
  title: 'The light behind the dock',
  Component: GlowPage,
} satisfies CataloguePage;
