/*
 * Gives each sample tab something to press: the dock on the home tab, links on the others, and
 * skins, accounts, pages and sheets on all. The components keep little state of their own; they
 * call the shared services, and the shell around the page answers. What the dock buttons say is
 * read back from the shell's notifiers.
 */
import { useState } from 'react';
import { parseDeepLink } from '#services/deep-link.ts';
import type { TabName } from '#services/tabs.ts';
import { useServices } from '#services/use-services.ts';
import { SampleButton, Samples } from '#ui/catalogue/sample.tsx';
import { PageSamples } from '#ui/catalogue/sample-pages.tsx';
import { SheetSamples } from '#ui/catalogue/sample-sheets.tsx';
import { openLink } from '#ui/sheets/open-link.ts';
import { showToast } from '#ui/sheets/toast.ts';
import { skinTypes } from '#ui/skin/skins.ts';
import { useValue } from '#ui/use-value.ts';
import { openLinkTarget } from '../links/open-link.ts';
import { signInAs } from './sign-in-as.ts';
import styles from './tab-samples.module.css';

/** Something to try the shell with, on a page long enough to scroll. */
export function TabSamples({ name }: { readonly name: TabName }) {
  return (
    <div className={styles.samples}>
      {name === 'home' ? <DockSamples /> : <LinkSamples />}
      <AppearanceSamples />
      <PageSamples />
      <SheetSamples />
      <ol>
        {Array.from({ length: 60 }, (_, line) => (
          <li key={line}>Line {line + 1}</li>
        ))}
      </ol>
    </div>
  );
}

function DockSamples() {
  const { shell } = useServices();
  // This value and the two below are listened to, so the buttons name the opposite of the present
  // state even when something else in the shell has changed it.
  const isCollapsed = useValue(shell.dockCollapsedOnHome);
  const isHidden = useValue(shell.bottomBarHidden);
  const badges = useValue(shell.tabBadges);
  return (
    <Samples title="Dock">
      <SampleButton onTap={() => shell.setDockCollapsedOnHome(!isCollapsed)}>
        {isCollapsed ? 'Draw it out' : 'Draw it together'}
      </SampleButton>
      <SampleButton onTap={() => shell.setBottomBarHidden(!isHidden)}>
        {isHidden ? 'Show it' : 'Hide it'}
      </SampleButton>
      <SampleButton onTap={() => shell.setTabBadge('me', !badges.has('me'))}>
        Badge on the last tab
      </SampleButton>
    </Samples>
  );
}

function LinkSamples() {
  const services = useServices();
  const [address, setAddress] = useState('tessavel://study?ring=terms');
  const follow = () => {
    // The typed address is parsed together with the app's own origin. A result is followed inside
    // the app, and no result gives a toast. “Open outside” skips this step and passes the text on
    // as it was typed.
    const link = parseDeepLink(address, services.platform.links.origin);
    if (link) openLinkTarget(link, services);
    else showToast('No link of the app');
  };
  return (
    <Samples title="Links">
      <input
        aria-label="Address"
        className={styles.field}
        value={address}
        onChange={(event) => setAddress(event.target.value)}
      />
      <SampleButton onTap={follow}>Follow inside</SampleButton>
      <SampleButton onTap={() => openLink(address)}>Open outside</SampleButton>
    </Samples>
  );
}

function AppearanceSamples() {
  const services = useServices();
  const { account, appearance } = services;
  const changeQuickly = () => {
    // `entries` gives each skin its place, so the timers are set for 0, 120 and 240 ms. The
    // changes follow one another quickly, which shows how the page copes with a new skin soon
    // after the last.
    for (const [place, skin] of (['paper', 'jade', 'cinnabar'] as const).entries())
      setTimeout(() => appearance.setSkin(skin), place * 120);
  };
  // In the row of accounts undefined stands for the guest, and `signInAs` signs out for it; the
  // `??` gives that button its key and its label.
  return (
    <Samples
      title="Skin and account"
      note={`Signed in: ${account.state.profile?.displayName ?? 'nobody'}`}
    >
      {skinTypes.map((skin) => (
        <SampleButton key={skin} onTap={() => appearance.setSkin(skin)}>
          {skin}
        </SampleButton>
      ))}
      <SampleButton onTap={changeQuickly}>three in a row</SampleButton>
      {[undefined, 'lin', 'maria'].map((id) => (
        <SampleButton key={id ?? 'guest'} onTap={() => signInAs(id, services)}>
          {id ?? 'guest'}
        </SampleButton>
      ))}
    </Samples>
  );
}
