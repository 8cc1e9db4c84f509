/*
 * Gathers the samples for place, sheets, compass and speed on one catalogue page, at the path that
 * the browser benchmark opens; the sections share no state here, just the app's services.
 */
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { SettingsPage } from '#ui/controls/settings/settings-page.tsx';
import { CompassSamples } from './compass-samples.tsx';
import { PlaceNoticeSamples, PlaceSheetSamples } from './place-samples.tsx';
import { PlaceSpeed } from './place-speed.tsx';

function PlacePage() {
  return (
    <SettingsPage title="Place and compass">
      <PlaceNoticeSamples />
      <PlaceSheetSamples />
      <CompassSamples />
      <PlaceSpeed />
    </SettingsPage>
  );
}

export default {
  id: 'place',
  title: 'Place and compass',
  Component: PlacePage,
} satisfies CataloguePage;
