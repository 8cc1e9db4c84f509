/*
 * Shows the user's avatar, account line and birth data in one card. The avatar comes from the
 * carved seal or the chart and goes through useNameSeal, which returns the one to show for now,
 * the ref of the place where a new seal lands, and the action that starts the carving. The row
 * below opens the natal page if there is a chart, else the form for the birth details.
 */
import { useText } from '#l10n/use-text.tsx';
import { openNatalPage } from '#services/natal-page.ts';
import { openRoute } from '#services/routes.ts';
import { useServices } from '#services/use-services.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { SettingsNavRow, SettingsRowCard } from '#ui/controls/settings/settings-rows.tsx';
import { useListenable } from '#ui/use-value.ts';
import { MeAccountLine } from '../account/account-line.tsx';
import { meAvatarFor, natalLabelOf } from './avatar-info.ts';
import styles from './identity.module.css';
import { MeAvatarSwitcher } from './me-avatar.tsx';
import { useNameSeal } from './use-name-seal.tsx';

/** Who the user is here: their seal and name, and their birth. */
export function MeIdentityCard() {
  const { settings, natal, readings } = useServices();
  useListenable(readings.changes);
  // The chart is read plainly while drawing, so this subscription is what makes the card follow a
  // change of it.
  useListenable(natal);
  const text = useText();
  const { chart } = natal;
  const { sealName } = settings;
  const { avatar, avatarRef, edit, flight } = useNameSeal(meAvatarFor(chart, sealName));
  const title = text('nameSealTitle');
  // Taken from the avatar on show, not from the settings, so the label keeps naming the former
  // seal until the new one has landed.
  const shownSeal = avatar.kind === 'nameSeal' ? avatar.sealName : undefined;
  return (
    <SettingsRowCard>
      <div className={styles.identity}>
        <Pressable
          ref={avatarRef}
          className={styles.avatar}
          aria-label={shownSeal ? text('nameSealValue', { sealText: shownSeal }) : title}
          testId="me-identity-avatar"
          onTap={() => void edit()}
        >
          <MeAvatarSwitcher avatar={avatar} />
        </Pressable>
        <MeAccountLine />
      </div>
      <SettingsNavRow
        title={text(chart ? 'natalShortLabel' : 'natalEnterDetails')}
        titleStyle={chart ? undefined : { color: 'var(--tone-muted-text-color)' }}
        value={chart && natalLabelOf(text, chart)}
        chevron
        testId="me-identity-natal"
        onTap={() => void (chart ? openNatalPage() : openRoute('natalEdit', {}))}
      />
      {flight}
    </SettingsRowCard>
  );
}
