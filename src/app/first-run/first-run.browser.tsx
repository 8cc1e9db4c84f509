import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test, vi } from 'vitest';
import { ValueNotifier } from '#base/notifier.ts';
import { patience } from '#base/patience.fixture.ts';
import { memoryPreferences } from '#platform/memory-preferences.ts';
import type { AppServices } from '#services/services.ts';
import { ServicesContext } from '#services/use-services.ts';
import { FirstRun } from './first-run.tsx';

// Never calls onRest, so the pages below are built only when the introduction ends.
vi.mock('./follow-introduction.ts', () => ({
  loadIntroduction: async () => ({
    FirstRunIntro: ({ onDone }: { readonly onDone: () => void }) => (
      <button type="button" id="start" onClick={onDone}>
        Start
      </button>
    ),
  }),
}));

const seen = '2026-01-01T00:00:00.000Z';

test('a second tap on the last button reaches nothing of what comes from below it', async () => {
  // The notifier starts as true, so that FirstRun begins with the introduction.
  const services = {
    shell: { isIntroducing: new ValueNotifier(true) },
    platform: { clock: { now: () => 0 } },
    settings: {
      preferences: memoryPreferences({ tessavel_onboarding_done_at: seen }),
      settingValue: () => seen,
    },
  } as unknown as AppServices;
  const page = document.body.appendChild(document.createElement('div'));
  const root = createRoot(page);
  onTestFinished(() => {
    root.unmount();
    page.remove();
  });
  root.render(
    <ServicesContext value={services}>
      <FirstRun>
        <button type="button" id="cast">
          Cast
        </button>
      </FirstRun>
    </ServicesContext>,
  );
  const start = await vi.waitUntil(() => page.querySelector<HTMLElement>('#start'), patience);
  start.click();
  // Lets React draw the change, yet is far too short for the fade to end.
  await Promise.resolve();
  const cast = page.querySelector('#cast')!;
  expect(cast.closest('[inert]')).not.toBeNull();
  // The pages are freed by the timer of the fade, hence the polling.
  await expect.poll(() => cast.closest('[inert]')).toBeNull();
});
