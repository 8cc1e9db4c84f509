/*
 * Offers the given reading modes as a row of choices and reports a choice through onMode. It keeps
 * no state of its own: which one is chosen is up to the caller's mode.
 */
import { useText } from '#l10n/use-text.tsx';
import { ChoiceRow } from '#ui/controls/choice-row.tsx';
import { useType } from '#ui/controls/use-type.ts';
import styles from './reader.module.css';
import { modeLabels, type ReadingMode } from './reading-modes.ts';

interface ModeSwitchProps {
  readonly modes: readonly ReadingMode[];
  readonly mode: ReadingMode;
  readonly onMode: (mode: ReadingMode) => void;
  /** The language of translation and notes, where it isn't the reader's own. */
  readonly otherLanguage: string | undefined;
}

export function ModeSwitch({ modes, mode, onMode, otherLanguage }: ModeSwitchProps) {
  const text = useText();
  const type = useType();
  const labelOf = (each: ReadingMode): string => {
    const name = text(modeLabels[each]);
    // The original is the same whatever language the notes are in, so its label never names one.
    // The other modes do as soon as otherLanguage is set.
    if (otherLanguage === undefined || each === 'original') return name;
    return text('readerModeInLanguage', { mode: name, language: otherLanguage });
  };
  return (
    <ChoiceRow
      label={text('classicsTitle')}
      choices={modes.map((value) => ({
        value,
        label: labelOf(value),
        testId: `classics-mode-${value}`,
      }))}
      chosen={mode}
      onChoose={onMode}
      className={styles.modes}
      choiceClass={styles.mode}
      choiceStyle={type.plain(11.5, { em: 0.04 })}
      testId="classics-mode-switch"
    />
  );
}
