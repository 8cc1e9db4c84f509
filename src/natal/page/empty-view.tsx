/*
 * Draws a page with a back button, an icon, a heading, a prompt and one button that leads to the
 * birth form. It keeps no state and reads no birth. NatalPage shows it where there is no entry,
 * and also where the calendar makes no chart of one. The button passes no `editExisting`, unlike
 * the edit links on the page of a known birth.
 */
import { useText } from '#l10n/use-text.tsx';
import { openRoute } from '#services/routes.ts';
import { BackButton } from '#ui/controls/icon-button.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import styles from './natal-page.module.css';
import { TwilightIcon } from './twilight-icon.tsx';

/** Stands in the place of a birth that nobody has entered yet. */
export function EmptyView() {
  const text = useText();
  const type = useType();
  return (
    <div className={styles.empty}>
      <BackButton className={styles.emptyBack} />
      <div className={styles.emptyColumn}>
        <TwilightIcon />
        <h1 className={styles.emptyTitle} style={type.display(28, { height: 1.3 })}>
          {text('natalAddBirthday')}
        </h1>
        <p style={type.plain(14, { height: 1.6 })}>{text('natalAddBirthYearPrompt')}</p>
        <Pressable
          className={styles.emptyButton}
          style={type.plain(15, { height: 1.3 })}
          testId="natal-empty-fill"
          onTap={() => void openRoute('natalEdit', {})}
        >
          {text('natalEnterDetails')}
        </Pressable>
      </div>
    </div>
  );
}
