/*
 * Draws a catalogue page for trying out accounts, skins, haptics and the ways in which a start can
 * go. The subscriptions at the top of the component draw it again when the account, the scope or
 * the skin changes, and its buttons act on those same services. The links at the end open the root
 * address with a query that names the steps to hold up, slow or fail.
 */
import { useServices } from '#services/use-services.ts';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { skinTypes } from '#ui/skin/skins.ts';
import { useListenable, useValue } from '#ui/use-value.ts';
import { signInAs } from '../catalogue/sign-in-as.ts';
import styles from './launch.catalogue.module.css';
import { startupStages } from './startup-progress.ts';

/**
 * Undefined is the guest: without a profile the displayed name is undefined too, so the same
 * comparison marks the guest button as pressed.
 */
const accounts = [undefined, 'lin', 'maria'] as const;

/**
 * Each query is also its list key, so it may stand here once. A fault can be repeated within a
 * query to strike several steps.
 */
const otherStarts = [
  ['?hold=account', 'account held until the address ends in #go; a notice after 20 seconds'],
  ['?slow=photos', 'photos three seconds slower'],
  ['?fail=database', 'database failing'],
  ['?fail=touchpoints&fail=notifications', 'without touchpoints and notifications'],
  ['?blocked', 'earlier records missing'],
] as const;

/** Who is signed in, what then belongs to them, and every way in which a start can go. */
function StartUpPage() {
  const services = useServices();
  const { account, appearance, settings, sound } = services;
  useListenable(account);
  // The scope also keys the haptics label below. Its checkbox is uncontrolled and reads its
  // default only when mounted, so another scope needs a new one to show its own setting.
  const scope = useValue(settings.scopeNotifier);
  // Called for the new render alone; the buttons read the kind from the skin itself.
  useValue(appearance.skin);

  return (
    <main className={styles.page}>
      <h2>Account</h2>
      <p className={styles.choices}>
        {accounts.map((id) => (
          <button
            type="button"
            key={id ?? 'guest'}
            aria-pressed={account.state.profile?.displayName === id}
            onClick={() => signInAs(id, services)}
          >
            {id ?? 'guest'}
          </button>
        ))}
      </p>
      <h2>Skin of {scope}</h2>
      <p className={styles.choices}>
        {skinTypes.map((kind) => (
          <button
            type="button"
            key={kind}
            aria-pressed={appearance.skin.kind === kind}
            onClick={() => appearance.setSkin(kind)}
          >
            {kind}
          </button>
        ))}
      </p>
      <label key={scope}>
        <input
          type="checkbox"
          defaultChecked={settings.hapticsEnabled}
          onChange={(event) => {
            // The sound service is told directly, beside the settings switch, whose promise is not
            // waited for.
            sound.hapticsEnabled = event.target.checked;
            void settings.switches.haptics.turn(event.target.checked);
          }}
        />{' '}
        Haptics of {scope}
      </label>
      <h2>Starts</h2>
      <ul>
        {otherStarts.map(([query, what]) => (
          <li key={query}>
            <a href={`/${query}`}>{what}</a>
          </li>
        ))}
      </ul>
      <p>
        Hold, slow and fail take any stage ({startupStages.join(', ')}) and any step by its name.
      </p>
    </main>
  );
}

export default {
  id: 'start-up',
  title: 'Start-up and accounts',
  Component: StartUpPage,
} satisfies CataloguePage;
