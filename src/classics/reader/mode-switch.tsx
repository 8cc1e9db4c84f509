import { useText } from '#l10n/use-text.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { RadioGroup } from '#ui/controls/radio-group.tsx';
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
  return (
    <RadioGroup label={text('classicsTitle')}>
      <div className={styles.modes} data-testid="classics-mode-switch">
        {modes.map((each) => (
          <Pressable
            key={each}
            className={styles.mode}
            style={type.plain(11.5, { em: 0.04 })}
            role="radio"
            aria-checked={each === mode}
            testId={`classics-mode-${each}`}
            onTap={() => onMode(each)}
          >
            {otherLanguage === undefined || each === 'original'
              ? text(modeLabels[each])
              : text('readerModeInLanguage', {
                  mode: text(modeLabels[each]),
                  language: otherLanguage,
                })}
          </Pressable>
        ))}
      </div>
    </RadioGroup>
  );
}
