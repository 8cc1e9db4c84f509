/*
 * Lists sample days for the catalogue, each with a button that opens the day's page through the
 * ordinary route and labels the way back.
 */
import { openRoute } from '#services/routes.ts';
import { Samples } from '#ui/catalogue/sample.tsx';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { SettingsPage } from '#ui/controls/settings/settings-page.tsx';

/**
 * The names also serve as React keys and must differ. The date skipped in Samoa is missing only by
 * a Samoan clock; with another zone it opens as an ordinary day.
 */
const days = [
  ['Today', undefined],
  ['A solar term begins late', { year: 2026, month: 3, day: 20 }],
  ['The first day there is', { year: 1900, month: 1, day: 31 }],
  ['The last day there is', { year: 2100, month: 12, day: 31 }],
  ['Skipped in Samoa', { year: 2011, month: 12, day: 30 }],
  ['Summer time', { year: 2026, month: 7, day: 1 }],
] as const;

function DaysPage() {
  return (
    <SettingsPage title="Days">
      <Samples title="Each opens the page of a day">
        {days.map(([name, date]) => (
          <Pressable key={name} onTap={() => void openRoute('day', { date, backLabel: 'Days' })}>
            {name}
          </Pressable>
        ))}
      </Samples>
    </SettingsPage>
  );
}

export default { id: 'day', title: 'Pages of days', Component: DaysPage } satisfies CataloguePage;
