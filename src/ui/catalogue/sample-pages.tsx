/*
 * Opens pages in the ways the app has: pushed, presented, laid over, loaded late, very long,
 * failing, and refusing to close. The buttons and the sample page call for each other: a page
 * shows the same buttons with its own depth, and these open a page one deeper, so a pile of any
 * height can be built and taken down again. The depth travels only as a prop and serves as the
 * title.
 */
import { useCallback, useState } from 'react';
import { RadioGroup } from '../controls/radio-group.tsx';
import { SettingsPage } from '../controls/settings/settings-page.tsx';
import {
  SettingsChoiceRow,
  SettingsSection,
  SettingsSwitchRow,
} from '../controls/settings/settings-rows.tsx';
import { useLeaveGuard } from '../pages/layer-host.tsx';
import { openWhenLoaded } from '../pages/open-when-loaded.ts';
import { pushAppPage, pushAppRoute, pushOverlayRoute } from '../pages/page-routes.tsx';
import { showToast } from '../sheets/toast.ts';
import { SampleButton, Samples } from './sample.tsx';
import { SheetSamples } from './sample-sheets.tsx';

const openPage = (depth: number) =>
  pushAppPage(<SamplePage depth={depth} />, { screen: 'settingsPage' });

/**
 * The module is imported only when asked for, and the page is pushed from the callback that
 * receives it, so nothing is pushed before the code is there.
 */
const openLazyPage = () =>
  openWhenLoaded(
    'late',
    () => import('./late-page.tsx'),
    ({ LatePage }) => void pushAppPage(<LatePage />, { screen: 'kbEntry' }),
  );

const openRows = (count: number) =>
  pushAppPage(<RowsPage count={count} />, { screen: 'settingsPage' });

/**
 * The deadline is fixed at the tap and passed in. Were it reckoned inside the page, each new try
 * would put it off again.
 */
const openBrokenPage = () =>
  pushAppPage(<BrokenPage untilMs={performance.now() + 3000} />, { screen: 'kbEntry' });

/**
 * Without a depth it stands for the ground floor: its first button opens page 1, whose own button
 * opens page 2.
 */
export function PageSamples({ depth = 0 }: { readonly depth?: number }) {
  return (
    <Samples title="Pages" note="Back, Escape and the phone's swipe take one away at a time.">
      <SampleButton onTap={() => openPage(depth + 1)}>Page</SampleButton>
      <SampleButton
        onTap={() => pushAppRoute(<SamplePage depth={depth + 1} />, { screen: 'natal' })}
      >
        Presented page
      </SampleButton>
      <SampleButton onTap={() => pushAppPage(<StubbornPage />, { screen: 'natalEdit' })}>
        Page that stays
      </SampleButton>
      <SampleButton onTap={openLazyPage}>Page loaded late</SampleButton>
      <SampleButton onTap={() => openRows(20)}>20 rows</SampleButton>
      <SampleButton onTap={() => openRows(600)}>600 rows</SampleButton>
      <SampleButton onTap={openBrokenPage}>Page that fails</SampleButton>
      <SampleButton
        onTap={() =>
          pushOverlayRoute(<SamplePage depth={depth + 1} />, {
            screen: 'sharePanel',
            enterMs: 240,
            exitMs: 160,
            fade: true,
          })
        }
      >
        Overlay
      </SampleButton>
    </Samples>
  );
}

function SamplePage({ depth }: { readonly depth: number }) {
  return (
    <SettingsPage title={`Page ${depth}`}>
      <PageSamples depth={depth} />
      <SheetSamples />
    </SettingsPage>
  );
}

/**
 * The choice is kept by row number, and 0 marks the first row from the start. The offsets repeat
 * after twelve rows, so row index 13 shows UTC+1; they only fill the space of a value.
 */
function RowsPage({ count }: { readonly count: number }) {
  const [chosen, setChosen] = useState(0);
  return (
    <SettingsPage title={`${count} rows`}>
      <RadioGroup label="Rows">
        <SettingsSection>
          {Array.from({ length: count }, (_, row) => (
            <SettingsChoiceRow
              key={row}
              title={`Row ${row + 1}`}
              subtitle="With a sentence on what it is about"
              value={`UTC+${row % 12}`}
              selected={row === chosen}
              onTap={() => setChosen(row)}
            />
          ))}
        </SettingsSection>
      </RadioGroup>
    </SettingsPage>
  );
}

/** After a while it can be tried again. */
function BrokenPage({ untilMs }: { readonly untilMs: number }) {
  // Thrown while rendering, so it reaches the nearest error boundary and not the tap that opened
  // the page. Time passing doesn't render anything by itself: the page comes back when it is
  // rendered again after the deadline.
  if (performance.now() < untilMs) throw new RangeError('A sample of what may go wrong');
  return <SettingsPage title="Whole again">{null}</SettingsPage>;
}

function StubbornPage() {
  const [stays, setStays] = useState(true);
  // The guard answers whether the page may go: true lets it close, false keeps it. It depends on
  // the switch, so a new function is made when that changes; with an empty list it would go on
  // refusing after the switch is off.
  useLeaveGuard(
    useCallback(() => {
      if (stays) showToast('This page stays until you let it go.');
      return !stays;
    }, [stays]),
  );
  return (
    <SettingsPage title="Page that stays">
      <SettingsSection>
        <SettingsSwitchRow title="Refuse to close" value={stays} onChanged={setStays} />
      </SettingsSection>
    </SettingsPage>
  );
}
