/*
 * Offers the desk forms as a grid of radio tiles. The panel keeps no choice of its own: the caller
 * hands in the chosen id, hears of a tap through onChoose, and must pass the new id back for the
 * check to move. Choosing doesn't call onClose, so whether the panel goes then is up to the
 * caller.
 */
import { useText } from '#l10n/use-text.tsx';
import { type DeskFormId, deskFormTitles, offeredDeskForms } from '#store/settings/desk-form.ts';
import { FittedFrame } from '#ui/controls/fitted-frame.tsx';
import { FittedText } from '#ui/controls/fitted-text.tsx';
import { IconButton } from '#ui/controls/icon-button.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { RadioGroup } from '#ui/controls/radio-group.tsx';
import { useType } from '#ui/controls/use-type.ts';
import styles from './desk-form-switcher.module.css';
import { DeskIcon } from './desk-icon.tsx';

interface DeskFormSwitcherProps {
  /**
   * An id that isn't among the offered forms leaves all tiles unchecked, and none is marked for
   * the first focus.
   */
  readonly chosen: DeskFormId;
  readonly onChoose: (id: DeskFormId) => void;
  readonly onClose: () => void;
}

/**
 * The mark for the first focus is spread in so that the other tiles lack the attribute altogether.
 * React writes out a false value of a data attribute as text, and a selector for its presence
 * would then match them too.
 */
export function DeskFormSwitcher({ chosen, onChoose, onClose }: DeskFormSwitcherProps) {
  const text = useText();
  const type = useType();
  return (
    <section
      className={styles.panel}
      aria-label={text('chooseDisplay')}
      data-testid="lianpan-switcher"
    >
      <header className={styles.header}>
        <h2 style={type.plain(16)}>{text('chooseDisplay')}</h2>
        <IconButton
          icon="close"
          label={text('closeAction')}
          testId="lianpan-close-switcher"
          onTap={onClose}
        />
      </header>
      <FittedFrame>
        <RadioGroup label={text('chooseDisplay')} arrowsOnlyMove>
          <div className={styles.grid}>
            {offeredDeskForms.map((id) => (
              <Pressable
                key={id}
                className={styles.tile}
                radius={10}
                role="radio"
                aria-checked={id === chosen}
                {...(id === chosen && { 'data-first-focus': '' })}
                testId={`lianpan-select-${id}`}
                onTap={() => onChoose(id)}
              >
                <DeskIcon name={id} />
                <FittedText style={type.plain(12)}>{text(deskFormTitles[id])}</FittedText>
              </Pressable>
            ))}
          </div>
        </RadioGroup>
      </FittedFrame>
    </section>
  );
}
