import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { languageOfText } from '#l10n/words/calendar-names.ts';
import { lunarDateText, lunarDayWord, lunarMonthWord } from '#l10n/words/lunar-dates.ts';
import { useServices } from '#services/use-services.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { isCjkLanguage } from '#ui/text/font-fallback.ts';
import styles from './me-tab.module.css';

function sinceText(text: Text, { calendar: { lunarDate } }: SignResult): string {
  if (isCjkLanguage(languageOfText(text))) return lunarDateText(text, lunarDate);
  return `${lunarMonthWord(text, lunarDate)}, ${lunarDayWord(text, lunarDate)}`;
}

/** Since when there are signs, and how many; leads to them. */
export function MeFooter({ signs }: { readonly signs: readonly SignResult[] }) {
  const { shell, sound } = useServices();
  const text = useText();
  const type = useType();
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
      {text('meSinceCards', { since: sinceText(text, oldest), count: signs.length })}
    </Pressable>
  );
}
