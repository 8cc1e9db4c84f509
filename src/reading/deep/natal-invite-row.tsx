/*
 * Shows a tappable prompt that opens the editor for the user's birth data. It holds no state and
 * leaves the decision whether to appear to whoever renders it. The result of opening the route is
 * dropped, as nothing here waits for it.
 */
import { useText } from '#l10n/use-text.tsx';
import { openRoute } from '#services/routes.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { RowChevron } from '#ui/controls/row-chevron.tsx';
import { useType } from '#ui/controls/use-type.ts';
import styles from './natal-invite-row.module.css';

/** Invites to enter a birth where a sign would have taken it in. */
export function NatalInviteRow() {
  const text = useText();
  const type = useType();
  return (
    <Pressable
      className={styles.invite}
      style={type.plain(13, { height: 1.6, em: 0.04 })}
      press={{ scale: 1 }}
      testId="deep-you-invite"
      onTap={() => void openRoute('natalEdit', {})}
    >
      {text('natalAddBirthYearPrompt')}
      <RowChevron />
    </Pressable>
  );
}
