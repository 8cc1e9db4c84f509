/*
 * Plays a scripted demonstration on one timeline: the dial and the methods come in, the text
 * method is tapped, its sheet rises, a question types itself and the cast button lights up. The
 * cues move elements found by selector, while the chosen method, the typed letters and the cursor
 * are React state read from the timeline. Both sides are tied together only by their times in
 * milliseconds, so moving one step means checking its neighbours. The controls are those of the
 * casting page, with handlers that do nothing.
 */
import { useMemo, useState } from 'react';
import { graphemes } from '#base/graphemes.ts';
import { clamp } from '#base/numbers.ts';
import { CastPill } from '#casting/home/inputs/cast-buttons.tsx';
import { CastMethodStrip } from '#casting/home/inputs/method-strip.tsx';
import { QuestionTextPanel, type TypingPlayback } from '#casting/home/inputs/question-text.tsx';
import { DetailHeader } from '#casting/home/panel/detail-header.tsx';
import sheetStyles from '#casting/home/panel/detail-page.module.css';
import { PageStepContext } from '#casting/home/panel/page-step.ts';
import handleStyles from '#casting/home/panel/panel-handle.module.css';
import { useText } from '#l10n/use-text.tsx';
import { castMethodLabel } from '#signs/words/cast-method-label.ts';
import { classNames } from '#ui/controls/class-names.ts';
import { useSize } from '#ui/layout/use-size.ts';
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { arrive, cubic } from '#ui/motion/curves.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import {
  demoTapGlow,
  quick,
  timelineEntrance,
  useCues,
  useTimelineSteps,
  useTimelineValue,
} from '../entrance-timeline.ts';
import { canvasSize } from '../scene-size.ts';
import { DemoDial, dialSpins } from './demo-dial.tsx';
import styles from './scenes.module.css';

/**
 * The 1.25 carries the curve slightly past 1 before it settles, so the cast button grows a touch
 * beyond its size and comes back.
 */
const overshoot = cubic(0.3, 1.25, 0.55, 1);
/**
 * Nothing in this scene's own markup bears this test id; it has to come from a component inside.
 * If it is renamed there, the cue below loses its target.
 */
const halfRow = '[data-testid="text-scene-row"]';

/**
 * Each pair is a start and an end. The tap at 960 overlaps the sheet's rise from 1080, the
 * question's place is there by 1560, and the row and the button follow once the typing has ended
 * at 2420.
 */
const cues = [
  timelineEntrance('[data-part="dial"]', [0, 600], { curve: arrive, turn: -Math.PI / 30 }),
  ...dialSpins,
  timelineEntrance('[data-method]', [240, 600], { eachMs: 40, dy: 10, scale: 0.9 }),
  ...demoTapGlow('[data-method="text"]', [960, 1200]),
  timelineEntrance('[data-part="sheet"]', [1080, 1560], { curve: quick, dy: 24 }),
  timelineEntrance('header > :first-child', [1240, 1500], { dy: 6 }),
  timelineEntrance('header > :last-child', [1280, 1540], { dy: 6 }),
  timelineEntrance('[data-part="question"]', [1320, 1560], { dy: 6 }),
  timelineEntrance(halfRow, [2480, 2760], { dy: 4 }),
  timelineEntrance('[data-part="cast"]', [2660, 3060], { curve: overshoot, dy: 8, scale: 0.96 }),
  // Its light says where to go on; touched it is only when the page goes.
  ...demoTapGlow('[data-part="cast"] > *', [2760, 3200], { pressedScale: 1 }),
  ...demoTapGlow('[data-part="cast"] > *', undefined, { onLeave: true }),
];

const ignore = () => {};

/** A question is written, and the button that casts lights up. */
export function IntroTextCastScene() {
  const text = useText();
  const root = useCues<HTMLDivElement>(cues);
  // Made in a state initializer, so one value at rest on 1 serves every render.
  const [step] = useState(() => new AnimatedValue({ value: 1 }));
  const [column, size] = useSize<HTMLDivElement>();
  // Only ever shrinks: a column 1.25 times as high as the canvas is drawn at 0.8, a lower one
  // stays at 1. Until it has been measured it has its full size.
  const scale = size ? Math.min(1, canvasSize.height / size.height) : 1;
  return (
    <div ref={root} className={styles.scene}>
      <div ref={column} className={styles.column} style={{ scale: `${scale}` }}>
        <div className={styles.peek}>
          <DemoDial />
        </div>
        <div className={styles.methods}>
          <ChosenMethod />
        </div>
        <div className={classNames(sheetStyles.card, styles.sheet)} data-part="sheet">
          <div className={classNames(handleStyles.strip, styles.handle)} />
          <DetailHeader
            title={castMethodLabel(text, 'text')}
            subtitle={text('onboardingOfTheBook')}
            // All are to read it, and the whole scene is smaller than the screen that it shows.
            subtitleSize={15}
          />
          <PageStepContext value={step}>
            <div className={styles.question} data-part="question">
              <TypedQuestion />
            </div>
          </PageStepContext>
          <div className={styles.cast} data-part="cast">
            <CastPill width={252} onTap={ignore} />
          </div>
        </div>
      </div>
    </div>
  );
}

function ChosenMethod() {
  // Falls within the tap glow of 960 to 1200 and 40 ms before the sheet starts, so the choice
  // changes under the tap. Until then the strip is dimmed, with `time` as its current method.
  const { passed } = useTimelineSteps([1040]);
  return (
    <CastMethodStrip
      current={passed > 0 ? 'text' : 'time'}
      dimmed={passed === 0}
      isPageOpen={false}
      onSelect={ignore}
    />
  );
}

/** By itself, since it changes with every letter. */
function TypedQuestion() {
  const question = useText()('sampleQuestionText');
  return (
    <QuestionTextPanel
      question={question}
      scene="chat"
      typing={useTypingPlayback(question)}
      onChange={ignore}
      onPickScene={ignore}
    />
  );
}

const typedFromMs = 1700;
const typedMs = 720;
const blinkMs = 255;

function typingAt(ms: number, length: number): TypingPlayback {
  // Rounded up, so the first letter is there as soon as typing starts. Of 12 letters, 6 stand at
  // 2060 ms and all 12 just after 2360; the clamp holds the count at 0 before and at 12
  // afterwards.
  const count = clamp(Math.ceil(((ms - typedFromMs) / typedMs) * length), 0, length);
  if (ms < 1560 || ms >= 2640) return { count, cursor: false };
  const isTyping = ms >= typedFromMs && count < length;
  // Steady while letters come, blinking otherwise. Counted from 1560, the fourth stretch of 255 ms
  // is dark: after the last letter the cursor is gone until 2580, then shows until 2640.
  return { count, cursor: isTyping || Math.floor((ms - 1560) / blinkMs) % 2 === 0 };
}

function useTypingPlayback(question: string): TypingPlayback {
  // Counted in graphemes, so an emoji or a letter with combining marks is typed as one.
  const length = useMemo(() => graphemes(question).length, [question]);
  const at = (ms: number) =>
    prefersReducedMotion() ? { count: length, cursor: false } : typingAt(ms, length);
  // Read as two plain values, since `typingAt` builds a new object on every call and no two of
  // those are equal.
  const count = useTimelineValue((ms) => at(ms).count);
  const cursor = useTimelineValue((ms) => at(ms).cursor);
  return { count, cursor };
}
