/*
 * Shows a question with its scene, either as a field to write in or as a text that types itself.
 * The outer component binds the panel to the home state; the panel works from props alone, so it
 * can also be driven with a playback. Changes travel up as partial updates, and the new question
 * and scene come back down as props. While the field is empty, example questions take turns in it.
 */
import { useEffect, useId, useState } from 'react';
import { graphemes } from '#base/graphemes.ts';
import type { FixedMessageKey } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { castSceneFor, castScenes } from '#signs/engine/scenes.ts';
import { sceneLabel } from '#signs/words/scene-label.ts';
import { GrowingField } from '#ui/controls/growing-field.tsx';
import { useLimitedField } from '#ui/controls/use-limited-field.ts';
import { inField, useType } from '#ui/controls/use-type.ts';
import { useMotionSettings } from '#ui/motion/activity.tsx';
import { AnimatedText } from '#ui/motion/animated-text.tsx';
import { StaggeredReveal } from '#ui/motion/staggered-reveal.tsx';
import readerStyles from '#ui/text/for-readers.module.css';
import { useHome, useHomeView } from '../panel/home-context.ts';
import { usePageStep } from '../panel/page-step.ts';
import type { CastInput } from '../state/cast-input.ts';
import { pickScene, sceneLabels } from './question-context.ts';
import { longestQuestion, questionLength } from './question-limit.ts';
import styles from './question-text.module.css';
import { SectionLabel, SettingsRow } from './rows.tsx';
import { ChipGrid } from './tiles.tsx';

/**
 * The satisfies check keeps the literal keys and still makes a key that isn't a fixed message fail
 * to compile.
 */
const examples = [
  'exampleQuestionReachOut',
  'exampleQuestionPurchase',
  'exampleQuestionWeekGoal',
  'exampleQuestionInterview',
  'exampleQuestionChangeJobs',
  'exampleQuestionTripTiming',
] as const satisfies readonly FixedMessageKey[];

const exampleMs = 2600;

/** A question in the user's own words, and what it is about. */
export function QuestionText() {
  const home = useHome();
  const { question, scene } = useHomeView().castInput;
  const text = useText();
  return (
    <QuestionTextPanel
      question={question}
      scene={scene}
      onChange={(changed) => home.inputs.update(changed)}
      onPickScene={async () => {
        // The panel gives no scene here, it only asks for one; a sheet closed without a choice
        // must not overwrite the scene with undefined.
        const picked = await pickScene(home, text);
        if (picked !== undefined) home.inputs.update({ scene: picked });
      }}
    />
  );
}

/** How far a question is written that types itself. */
export interface TypingPlayback {
  /**
   * Counted in graphemes, not string units, so a letter made of several code points appears in one
   * go.
   */
  readonly count: number;
  readonly cursor: boolean;
}

/**
 * The typing prop decides the form of the panel: with it the question is only shown, without it
 * there is a real field.
 */
interface QuestionTextPanelProps extends Pick<CastInput, 'question' | 'scene'> {
  readonly typing?: TypingPlayback;
  readonly onChange: (changed: Partial<Pick<CastInput, 'question' | 'scene'>>) => void;
  readonly onPickScene: () => void;
}

/**
 * The scene has two controls for two steps: a row that opens the sheet at step 1 and chips that
 * choose at once at step 2. For a scene that isn't in the table, findIndex gives -1 and no chip is
 * selected, while the row shows whatever castSceneFor falls back on.
 */
export function QuestionTextPanel(props: QuestionTextPanelProps) {
  const { scene, typing, onChange, onPickScene } = props;
  const text = useText();
  const step = usePageStep();
  const title = text('sceneFieldLabel');
  return (
    <div className={styles.question}>
      {typing ? <TypedQuestion {...props} typing={typing} /> : <QuestionField {...props} />}
      <StaggeredReveal progress={step} enter={1} leave={1} slidePixels={12}>
        <SettingsRow
          title={title}
          value={sceneLabel(text, castSceneFor(scene).key)}
          emphasised
          testId="text-scene-row"
          onTap={onPickScene}
        />
      </StaggeredReveal>
      <StaggeredReveal progress={step} enter={2} leave={2}>
        <div className={styles.scenes} data-testid="text-scene-chips">
          <SectionLabel title={title} />
          <ChipGrid
            labels={sceneLabels(text)}
            selectedIndex={castScenes.findIndex(({ key }) => key === scene)}
            onSelect={(index) => onChange({ scene: castScenes[index]!.key })}
          />
        </div>
      </StaggeredReveal>
    </div>
  );
}

/**
 * The question is held by the parent and comes back as a prop; the field keeps only its focus
 * here. The example is mounted just while the question is empty, and the description id is set
 * under the same condition, so it doesn't point to an element that is gone.
 */
function QuestionField({ question, onChange }: QuestionTextPanelProps) {
  const text = useText();
  const type = useType();
  // Focus alone pauses the examples, even before a letter is written, so the text doesn't change
  // under the user's cursor.
  const [isFocused, setIsFocused] = useState(false);
  const fieldId = useId();
  const exampleId = useId();
  const field = useLimitedField({
    longest: longestQuestion,
    onChange: (written) => onChange({ question: written }),
    // Enter ends the writing by leaving the field, which fits the "done" hint given to on-screen
    // keyboards.
    onEnter: (area) => area.blur(),
  });
  return (
    <label htmlFor={fieldId} className={styles.writing} data-testid="text-writing-area">
      <span className={styles.editor} style={inField(type.plain(17, writtenType))}>
        <GrowingField
          id={fieldId}
          written={question}
          className={styles.field}
          value={question}
          aria-label={text('castMethodText')}
          aria-describedby={question === '' ? exampleId : undefined}
          enterKeyHint="done"
          autoCapitalize="off"
          data-testid="text-question"
          onFocus={() => setIsFocused(true)}
          onBlur={() => setIsFocused(false)}
          {...field}
        >
          {question === '' && <Example id={exampleId} paused={isFocused} />}
        </GrowingField>
      </span>
      <Counter question={question} />
    </label>
  );
}

/** What isn't written yet has its place already, so that no word moves to another line. */
function TypedQuestion({ question, typing }: QuestionTextPanelProps & { typing: TypingPlayback }) {
  const type = useType();
  // With 10 letters and a count of 4, the first 4 are shown as written and the other 6 go into the
  // unwritten span after the cursor. The counter gets just the written part and so shows 4 / 40. A
  // count past the end leaves that span empty.
  const letters = graphemes(question);
  const written = letters.slice(0, typing.count).join('');
  return (
    <div className={styles.writing}>
      <span className={styles.editor} style={inField(type.plain(17, writtenType))}>
        <span className={styles.typed}>
          {written}
          <span className={styles.cursor} data-shown={typing.cursor || undefined} />
          <span className={styles.unwritten}>{letters.slice(typing.count).join('')}</span>
        </span>
      </span>
      <Counter question={written} />
    </div>
  );
}

/**
 * Shared by the real field and the typed one, so that both set the text with the same line height
 * and spacing. It may stand below them because it is read only when they render.
 */
const writtenType = { height: 1.7, em: 0.04 } as const;

/**
 * Counts with the same function and limit that the rest of the input uses, and finds the page step
 * itself, so both forms of the panel just pass a text.
 */
function Counter({ question }: { readonly question: string }) {
  const type = useType();
  return (
    <StaggeredReveal progress={usePageStep()} enter={1} leave={2}>
      <span className={styles.counter} style={type.plain(11.5, { em: 0.1 })}>
        {questionLength(question)} / {longestQuestion}
      </span>
    </StaggeredReveal>
  );
}

/** Questions that others might ask, one after another while nobody writes. */
function Example({ id, paused }: { readonly id: string; readonly paused: boolean }) {
  const text = useText();
  const { active } = useMotionSettings();
  const [place, setPlace] = useState(0);
  // Runs again when focus or the motion setting changes. The place is kept in state, so after a
  // pause the same example stays for another full interval before the next one comes.
  useEffect(() => {
    if (paused || !active) return;
    // The updater form reads the latest place, so the timer needn't be set up again for each
    // example. After the last of the six, (5 + 1) % 6 leads back to 0.
    const timer = setInterval(
      () => setPlace((before) => (before + 1) % examples.length),
      exampleMs,
    );
    // Without this, each pause or unmount would leave an old timer running, and the examples would
    // change faster after every return.
    return () => clearInterval(timer);
  }, [paused, active]);
  // The text is given twice: once whole, under the id that describes the field, and once in
  // animated parts that are hidden from screen readers, so it isn't read out in pieces.
  const prefix = text('exampleQuestionPrefix');
  const example = text(examples[place]!);
  return (
    <>
      <span id={id} className={readerStyles.forReaders}>{`${prefix}${example}`}</span>
      <span className={styles.example} data-testid="text-panel-example" aria-hidden>
        <span className={styles.prefix}>{prefix}</span>
        <AnimatedText text={example} maxLines={2} slide={8} inMs={240} />
      </span>
    </>
  );
}
