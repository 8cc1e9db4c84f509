/*
 * Draws one tappable line that gives the lunar date of the last sign in the list and the number of
 * signs, and goes to the shelf tab with a haptic tick.
 */
import { useText } from '#l10n/use-text.tsx';
import { guidanceLunarDateText } from '#l10n/words/lunar-dates.ts';
import { useServices } from '#services/use-services.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import styles from './me-tab.module.css';

/** Since when there are signs, and how many; leads to them. */
export function MeFooter({ signs }: { readonly signs: readonly SignResult[] }) {
  const { shell, sound } = useServices();
  const text = useText();
  const type = useType();
  // The last entry is taken for the earliest, so the list has to come newest first. An empty list
  // gives undefined here, and then no line is drawn.
  const oldest = signs.at(-1);
  if (!oldest) return null;
  return (
    <Pressable
      className={styles.footer}
      radius={8}
      style={type.plain(11.5, { height: 1.5, em: 0.06 })}
      testId="me-footer"
      onTap={() => {
        sound.selectionHaptic();
        shell.goToTab('shelf');
      }}
    >
      {text('meSinceCards', {
        since: guidanceLunarDateText(text, oldest.calendar.lunarDate),
        count: signs.length,
      })}
    </Pressable>
  );
}
