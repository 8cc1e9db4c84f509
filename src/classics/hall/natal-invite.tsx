/*
 * Offers a button that leads to the page for entering a birth, and logs the way there: shown,
 * tapped, and the result with the time it took. The result can be logged only once the promise of
 * the opened route settles.
 */
import { useEffect } from 'react';
import { logUsage, type UsageEvents, type UsageWord } from '#base/usage-log.ts';
import { useText } from '#l10n/use-text.tsx';
import { openRoute } from '#services/routes.ts';
import type { AppServices } from '#services/services.ts';
import { useServices } from '#services/use-services.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import styles from './hall.module.css';

const logEntry = (fields: UsageEvents['birth_entry']) =>
  logUsage('birth_entry', { source: 'hall', ...fields });

/** Opens the page on which a birth is entered, and notes what came of it. */
async function openNatalEditFromHall({
  natal,
  platform: { clock },
}: Pick<AppServices, 'natal' | 'platform'>): Promise<void> {
  const startMs = clock.now();
  // The clock may be set back while the page is open; the time logged is then zero, not negative.
  const logResult = (outcome: UsageWord<'birth_entry', 'outcome'>) =>
    logEntry({ step: 'result', outcome, ms: Math.max(0, clock.now() - startMs) });
  logEntry({ step: 'tap' });
  try {
    await openRoute('natalEdit', {});
  } catch (error) {
    logResult('failed');
    throw error;
  }
  // Success is judged by whether an entry exists now, not by anything the page returns.
  logResult(natal.entry ? 'success' : 'cancelled');
}

/** For whom the sixty pairs say nothing yet of their own birth. */
export function NatalInvite() {
  const services = useServices();
  const text = useText();
  const type = useType();
  // Runs once per mount. The header mounts the button anew on each return to the natal volume, so
  // every such showing is logged.
  useEffect(() => logEntry({ step: 'entry', outcome: 'shown' }), []);
  return (
    <Pressable
      className={styles.invite}
      style={type.plain(15)}
      testId="hall-natal-invite"
      onTap={() => void openNatalEditFromHall(services)}
    >
      {text('natalEnterDetails')}
    </Pressable>
  );
}
