/*
 * Makes a page believe in longer texts, an open keyboard or a folded screen. The shared
 * `surroundings` notifier holds what is wished for; `SurroundingsScope` listens to it, derives a
 * text function and window data from the real ones, and provides both to its children. It also
 * draws the fold and the keyboard over the page, from the same numbers the page is given.
 */
import { type ReactNode, useMemo } from 'react';
import { ValueNotifier } from '#base/notifier.ts';
import type { Text } from '#l10n/text.ts';
import { TextProvider, useText } from '#l10n/use-text.tsx';
import type { DisplayFeature, Size } from '#ui/layout/device-layout.ts';
import { useWindowData, WindowScope } from '#ui/layout/window-data.tsx';
import { useValue } from '#ui/use-value.ts';
import styles from './surroundings.module.css';

export interface Surroundings {
  readonly textLength: 'normal' | 'long';
  readonly keyboard: 'hidden' | 'shown';
  readonly fold: 'none' | 'book' | 'tabletop';
}

/** What the catalogue makes up about the phone around a page. */
export const surroundings = new ValueNotifier<Surroundings>({
  textLength: 'normal',
  keyboard: 'hidden',
  fold: 'none',
});

const foldWidth = 24;

function foldIn({ width, height }: Size, fold: Surroundings['fold']): readonly DisplayFeature[] {
  if (fold === 'none') return [];
  // Centres the fold. On a window of 400 by 800, x is 188 and y is 388: a book fold covers 188 to
  // 212 over the full height, a tabletop fold 388 to 412 over the full width.
  const [x, y] = [(width - foldWidth) / 2, (height - foldWidth) / 2];
  const bounds =
    fold === 'book'
      ? { left: x, top: 0, right: x + foldWidth, bottom: height }
      : { left: 0, top: y, right: width, bottom: y + foldWidth };
  return [{ bounds, kind: 'fold', state: 'postureHalfOpened' }];
}

/** As long as the longest translations: German and Russian need about this much more. */
function lengthened(text: Text): Text {
  const longer = (...message: Parameters<Text>) => {
    const short = text(...message);
    // Repeats the start of the message: “Save” has 4 letters, 4 × 0.6 is 2.4, rounded up to 3,
    // which gives “Save Sav”.
    return `${short} ${short.slice(0, Math.ceil(short.length * 0.6))}`;
  };
  // A `Text` is a function that also carries properties; the wrapper needs them copied, or readers
  // of `localeName` and `words` would find nothing.
  return Object.assign(longer, { localeName: text.localeName, words: text.words }) as Text;
}

export function SurroundingsScope({ children }: { readonly children: ReactNode }) {
  const { textLength, keyboard, fold } = useValue(surroundings);
  const text = useText();
  const real = useWindowData();
  const given = useMemo(() => {
    // A window 800 high gets a keyboard of 336.
    const keyboardHeight = keyboard === 'shown' ? Math.round(real.size.height * 0.42) : 0;
    // With nothing made up the real object itself is passed on, and `given !== real` below relies
    // on that: a keyboard is drawn only when it is an invented one.
    return keyboardHeight || fold !== 'none'
      ? {
          ...real,
          keyboardHeight,
          isKeyboardVisible: keyboardHeight > 0,
          displayFeatures: foldIn(real.size, fold),
        }
      : real;
  }, [real, keyboard, fold]);
  const shown = useMemo(
    () => (textLength === 'long' ? lengthened(text) : text),
    [text, textLength],
  );
  return (
    <TextProvider text={shown}>
      <WindowScope window={given}>
        {children}
        {given.displayFeatures.map(({ bounds }) => (
          <div
            key="fold"
            className={styles.fold}
            style={{
              left: bounds.left,
              top: bounds.top,
              width: bounds.right - bounds.left,
              height: bounds.bottom - bounds.top,
            }}
          />
        ))}
        {given !== real && given.keyboardHeight > 0 && (
          <div className={styles.keyboard} style={{ height: given.keyboardHeight }} />
        )}
      </WindowScope>
    </TextProvider>
  );
}
