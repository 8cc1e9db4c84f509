/*
 * Draws three number slots above an on-screen keypad and also takes the same keys from a real
 * keyboard. Both ways call the pure functions of the typing module with the current cast input and
 * hand the outcome to one handler, which stores the new input or shakes a slot. The last key of
 * the keypad moves to a missing number until the three are there, then starts the cast. The page
 * step decides what is revealed: the keypad enters at step 1, the captions at step 2.
 */
import { type KeyboardEvent, useEffect, useRef } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import { classNames } from '#ui/controls/class-names.ts';
import { FittedText } from '#ui/controls/fitted-text.tsx';
import { ownKey } from '#ui/controls/own-key.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { tapForEachFinger } from '#ui/gestures/tap-for-each-finger.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { StaggeredReveal } from '#ui/motion/staggered-reveal.tsx';
import { SwitchingContent } from '#ui/motion/switching-content.tsx';
import { playTickCue } from '#ui/sound/play-cues.ts';
import { useHome, useHomeView } from '../panel/home-context.ts';
import { usePageStep } from '../panel/page-step.ts';
import { useToastsAbove } from '../panel/use-toast-place.ts';
import styles from './numbers-input.module.css';
import {
  advanceNumbersSlot,
  chineseDigits,
  eraseNumbersDigit,
  isSlotHighlighted,
  type KeyOutcome,
  type NumberSlot,
  numberSlots,
  numbersActiveSlot,
  numbersComplete,
  numbersSlotLabel,
  numbersSlotTitle,
  selectNumberSlot,
  typeNumbersDigit,
} from './numbers-typing.ts';

/**
 * Keyframes of a shake that dies down: the side alternates while the factor falls from 1 to 0.
 * Place 1 gives 4 * 7/8 = 3.5px, place 3 gives -2.5px, then 1.5px and -0.5px. The first and last
 * frames are 0, so the column starts and ends at its own place.
 */
const swing = [0, 1, 0, -1, 0, 1, 0, -1, 0].map((side, place) => ({
  translate: `${side * 4 * (1 - place / 8)}px`,
}));

/** Three numbers on a keypad of their own. */
export function NumbersInput() {
  const home = useHome();
  const { castInput } = useHomeView();
  const text = useText();
  const type = useType();
  const step = usePageStep();
  // Column elements by slot number, kept so that a shake can animate one directly without a
  // render.
  const columns = useRef<(HTMLElement | null)[]>([]);
  const castKey = useRef<HTMLButtonElement>(null);
  useToastsAbove(castKey);
  const keypad = useRef<HTMLDivElement>(null);
  // The empty dependency list sets this up once, after the first render, when the ref is already
  // filled; that is why the non-null assertion holds. What the call returns becomes the effect's
  // cleanup.
  useEffect(() => tapForEachFinger(keypad.current!), []);
  const { sound } = useServices();
  const isComplete = numbersComplete(castInput);
  // With 8 typed in slot 0 the cursor stays there, so the key can go on. Once the cursor moves to
  // the empty slot 1, it can't until a digit is typed.
  const canGoOn = isComplete || castInput.numbers[numbersActiveSlot(castInput)] !== undefined;

  // Keypad and keyboard outcomes both end here. An undefined outcome does nothing, not even a
  // sound; an input is stored with a tick; what remains is a shake, which leaves the input as it
  // was.
  const heed = (outcome: KeyOutcome) => {
    if (!outcome) return;
    if ('input' in outcome) {
      playTickCue(sound);
      home.inputs.update(outcome.input);
      return;
    }
    // The haptic comes before the motion check, so a refused key is still felt when reduced motion
    // leaves out the animation.
    sound.lightHaptic();
    if (!prefersReducedMotion()) columns.current[outcome.shaken]?.animate(swing, 280);
  };
  // The key stays tappable while it is marked as disabled. A tap then goes to the advance
  // function, which answers with a shake of the empty slot instead of silence.
  const cast = () => {
    if (isComplete) home.tryStartCast({ withCue: true });
    else heed(advanceNumbersSlot(castInput));
  };
  // Choosing a slot changes the cursor but no number. Below half a step the keypad isn't revealed
  // yet, so the panel is sent to step 1 as well, where digits can be entered.
  const tapSlot = (slot: NumberSlot) => {
    playTickCue(sound);
    home.inputs.update(selectNumberSlot(castInput, slot));
    if (step.value < 0.5) home.panel.goToStep(1);
  };
  // Handles key presses that bubble up from whatever has focus inside the block. Keys other than
  // digits, Backspace and Delete return early, so that Tab or Enter keep their usual effect.
  const onKeyDown = (event: KeyboardEvent) => {
    const key = ownKey(event);
    if (/^\d$/.test(key)) heed(typeNumbersDigit(castInput, Number(key)));
    else if (key === 'Backspace' || key === 'Delete') heed(eraseNumbersDigit(castInput));
    else return;
    // Reached only for keys that were taken, also when the outcome was a shake or nothing, so the
    // browser doesn't act on them too.
    event.preventDefault();
  };

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: real keys do what the keys on screen do
    <div className={styles.numbers} onKeyDown={onKeyDown}>
      <div className={styles.slots}>
        {numberSlots.map((slot) => {
          const number = castInput.numbers[slot];
          const title = numbersSlotTitle(text, castInput, slot);
          // Where there is no number, this flag serves as the identity of the switching content,
          // so an empty slot that gains or loses the cursor counts as a change. As an attribute it
          // becomes undefined when false, because React would otherwise write out "false".
          const isActive = isSlotHighlighted(castInput, slot);
          return (
            <div
              key={slot}
              ref={(element) => {
                // React passes null when the element goes away, which is why the shake uses
                // optional chaining.
                columns.current[slot] = element;
              }}
              className={styles.column}
            >
              <Pressable
                className={styles.slot}
                data-active={isActive || undefined}
                aria-label={numbersSlotLabel(text, castInput, slot)}
                aria-current={isActive || undefined}
                testId={`numbers-slot-${slot}`}
                onTap={() => tapSlot(slot)}
              >
                <SwitchingContent
                  identity={number ?? isActive}
                  alignment="center center"
                  slide={0}
                  startScale={0.8}
                  inMs={120}
                  outMs={100}
                >
                  {number === undefined ? (
                    <span className={isActive ? styles.cursor : undefined} />
                  ) : (
                    <FittedText className={styles.number} style={type.serif(40, { height: 1 })}>
                      {chineseDigits(number)}
                    </FittedText>
                  )}
                </SwitchingContent>
              </Pressable>
              <StaggeredReveal progress={step} enter={2} leave={2}>
                <div
                  className={styles.caption}
                  data-filled={number !== undefined || undefined}
                  style={type.plain(11.5, { height: 16 / 11.5, em: 0.08 })}
                  aria-hidden
                >
                  {title}
                </div>
              </StaggeredReveal>
            </div>
          );
        })}
      </div>
      <div className={styles.gap} />
      <StaggeredReveal progress={step} enter={1} leave={2} slidePixels={12}>
        <div ref={keypad} className={styles.keypad}>
          {[1, 2, 3, 4, 5, 6, 7, 8, 9].map((digit) => (
            <DigitKey
              key={digit}
              digit={digit}
              onTap={() => heed(typeNumbersDigit(castInput, digit))}
            />
          ))}
          <Pressable
            className={classNames(styles.key, styles.erase)}
            press={{ scale: 0.9 }}
            style={type.plain(13, { height: 1.2, em: 0.14 })}
            onTap={() => heed(eraseNumbersDigit(castInput))}
          >
            <FittedText>{text('eraseAction')}</FittedText>
          </Pressable>
          <DigitKey digit={0} onTap={() => heed(typeNumbersDigit(castInput, 0))} />
          <Pressable
            ref={castKey}
            className={classNames(styles.key, styles.cast)}
            press={{ scale: 0.9 }}
            // A real disabled button would swallow the keys of who types.
            aria-disabled={!canGoOn}
            style={type.plain(15, { height: 1.2, em: 0.16 })}
            testId="numbers-cast"
            onTap={cast}
          >
            <FittedText>{text(isComplete ? 'castCardAction' : 'stepNextAction')}</FittedText>
          </Pressable>
        </div>
      </StaggeredReveal>
    </div>
  );
}

interface DigitKeyProps {
  readonly digit: number;
  readonly onTap: () => void;
}

/**
 * Knows nothing of the input: the parent binds the digit into the tap handler, so the digit here
 * is just what the key shows.
 */
function DigitKey({ digit, onTap }: DigitKeyProps) {
  const type = useType();
  return (
    <Pressable
      className={styles.key}
      press={{ scale: 0.9 }}
      style={type.plain(22, { height: 1.2, em: 0.04 })}
      onTap={onTap}
    >
      {digit}
    </Pressable>
  );
}
