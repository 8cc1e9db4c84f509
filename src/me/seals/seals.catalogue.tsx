/*
 * A catalogue page for trying out seals: it sets the clock, opens the calendar or the challenge of
 * a chosen term, and fills the term's days. Year and term are kept as text and turned into numbers
 * once, for both the challenge route and the fields below. The benchmark finds its way here by the
 * clock's label and the test id of the calendar button.
 */
import { solarTerms } from '#calendar/solar-terms.ts';
import { openRoute } from '#services/routes.ts';
import { SampleButton, Samples } from '#ui/catalogue/sample.tsx';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { SettingsPage } from '#ui/controls/settings/settings-page.tsx';
import { MomentField, SealFields, useKept } from './made-up-seals.tsx';

/** Any term at any moment, with as many seals on its days as one likes. */
function SealPages() {
  const [year, setYear] = useKept('year', '2026');
  // A place in solarTerms. By the count in beginningsIn, 18 is the first term of November, 2 * (11
  // - 2), which fits the clock's first setting of 20 November 2026.
  const [index, setIndex] = useKept('term', '18');
  const challenge = { termYear: Number(year), termIndex: Number(index) };
  return (
    <SettingsPage title="Seals">
      <Samples title="When">
        <MomentField />
        <SampleButton testId="seal-open-calendar" onTap={() => void openRoute('sealCalendar', {})}>
          Calendar
        </SampleButton>
      </Samples>
      <Samples title="Term">
        <select
          aria-label="Term"
          value={index}
          onChange={({ currentTarget }) => setIndex(currentTarget.value)}
        >
          {solarTerms.map(({ name }, place) => (
            <option key={name} value={place}>
              {name}
            </option>
          ))}
        </select>
        <input
          aria-label="Year"
          type="number"
          min={1901}
          max={2099}
          value={year}
          onChange={({ currentTarget }) => setYear(currentTarget.value)}
        />
        <SampleButton onTap={() => void openRoute('challenge', challenge)}>Challenge</SampleButton>
      </Samples>
      <Samples title="Seals on its days">
        <SealFields {...challenge} />
      </Samples>
    </SettingsPage>
  );
}

export default { id: 'seals', title: 'Seals', Component: SealPages } satisfies CataloguePage;
