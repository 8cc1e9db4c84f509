/*
 * Raises failures of several kinds on demand and shows what the app has recorded of them. The
 * buttons throw, reject or log; below them stand the events waiting in the preferences, today's
 * touchpoint counts, the reported failures and the last errors. The first and third of these lists
 * are listened to, while the counts and the last errors are read at render, so they may need “Look
 * again”.
 */
import { useReducer } from 'react';
import { shownErrors } from '#backend/telemetry/shown-errors.ts';
import { logUsage } from '#base/usage-log.ts';
import { useServices } from '#services/use-services.ts';
import { SampleButton, Samples } from '#ui/catalogue/sample.tsx';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { SettingsSection } from '#ui/controls/settings/settings-rows.tsx';
import { useListenable, useValue } from '#ui/use-value.ts';
import { PrivacyRows } from '../../me/settings/privacy-rows.tsx';

/**
 * Throws while rendering, so React hands the error to the nearest error boundary and not to a
 * click handler.
 */
function Broken(): never {
  throw new Error('My secret words');
}

const failures = {
  'an error of the page': () => {
    // Throws from a timer, after the click is over, so the error reaches the window as an uncaught
    // one.
    setTimeout(() => {
      throw new RangeError('My secret words');
    });
  },
  'a lost promise': () => void Promise.reject(new SyntaxError('My secret words')),
  'a failed pass': () =>
    logUsage('sync_fail', { op: 'push', error_domain: 'net', error_code: 'timeout' }),
  'an unknown code': () =>
    logUsage('sync_fail', { op: 'push', error_domain: 'api', error_code: 'made_up' }),
};

/** What is told of the app's use and failures, and what of it waits on the device. */
function ReportsPage() {
  const { telemetry, touchpointStats, settings } = useServices();
  // The count itself is never used; raising it makes the page render, and so read its plain values
  // again.
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  // Goes to true and has no way back, so the broken part stays broken until the page is mounted
  // anew.
  const [isBroken, breakPage] = useReducer(() => true, false);
  // `get` below is a plain read, so this is what renders the page again when a preference changes.
  useListenable(settings.preferences.changes);
  // The queue is kept as JSON text; where none is stored, '[]' parses to an empty list and the
  // heading says 0.
  const queue = String(settings.preferences.get('tessavel.telemetry.events.queue.v1') ?? '[]');
  const waiting: readonly { readonly name: string; readonly props: object }[] = JSON.parse(queue);
  return (
    <main>
      <SettingsSection>
        <PrivacyRows />
      </SettingsSection>
      <Samples title="Raise">
        {Object.entries(failures).map(([name, raise]) => (
          <SampleButton key={name} onTap={raise}>
            {name}
          </SampleButton>
        ))}
        <SampleButton onTap={breakPage}>a page that breaks</SampleButton>
        <SampleButton onTap={() => touchpointStats.countOutcome('inbox', 'shown')}>
          an outcome to count
        </SampleButton>
        <SampleButton onTap={redraw}>Look again</SampleButton>
      </Samples>
      {isBroken && <Broken />}
      <h2>Waiting: {waiting.length}</h2>
      <ol>
        {waiting.map(({ name, props }, place) => (
          <li key={place}>
            {name} {JSON.stringify(props)}
          </li>
        ))}
      </ol>
      <h2>Today</h2>
      <pre>{JSON.stringify(touchpointStats.today, undefined, 2)}</pre>
      <h2>Reported failures</h2>
      <ol>
        {useValue(shownErrors).map(({ type, isFatal, reason }, place) => (
          <li key={place}>
            {type} {isFatal && 'fatal'} {reason}
          </li>
        ))}
      </ol>
      <h2>Last errors</h2>
      <ol>
        {telemetry.recentErrors.read().map(({ t, name, domain, code }, place) => (
          <li key={place}>
            {new Date(t * 1000).toISOString()} {name} {domain} {code}
          </li>
        ))}
      </ol>
    </main>
  );
}

export default {
  id: 'reports',
  title: 'Reports',
  Component: ReportsPage,
} satisfies CataloguePage;
