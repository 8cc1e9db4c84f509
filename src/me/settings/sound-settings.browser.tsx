/*
 * Goes through the sound settings page in a real browser, with a silent backend and preferences in
 * memory. It is one long story: each step starts from what the one before left, so the order of
 * the steps matters. It looks at what was stored, what was played, which pulses were given and
 * what the page shows.
 */
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { ValueNotifier } from '#base/notifier.ts';
import { loadText } from '#l10n/load-text.ts';
import { TextProvider } from '#l10n/use-text.tsx';
import { memoryPreferences } from '#platform/memory-preferences.ts';
import { toasts } from '#ui/sheets/toast.ts';
import { SilentBackend } from '#ui/sound/silent-backend.ts';
import type { SoundSettings } from '#ui/sound/sound-choices.ts';
import { SoundService } from '#ui/sound/sound-service.ts';
import { SoundSettingsPage } from './sound-settings.tsx';

const preferences = memoryPreferences();
/**
 * Reads keys and values afresh at each call, so it shows the store as it is at that moment.
 */
const kept = () => preferences.keys().map((key) => [key, preferences.get(key)]);
const settings: SoundSettings = {
  hapticsEnabled: true,
  // The prefix turns up in the stored keys below, which shows that the page keeps choices for the
  // user and not for the whole device.
  userScopedKey: (key) => `guest:${key}`,
  preferences,
};

test('choices are kept, heard and taken back; with sounds off nothing answers', async () => {
  const backend = new SilentBackend('test');
  const pulses: string[] = [];
  // Nobody taps as quickly as a machine, whose second pulse would be left out.
  let nowMs = 0;
  // Clock, chance and haptics are given by hand, so that a run doesn't depend on the machine.
  const sound = new SoundService({
    clock: { now: () => (nowMs += 1000) },
    haptics: { pulse: (kind) => pulses.push(kind) },
    lifecycle: { state: new ValueNotifier('resumed') },
    hasBeenTouched: () => true,
    // A fixed number makes whatever is left to chance come out the same in each run.
    random: () => 0.5,
    backends: [() => backend],
  });
  // The names of the sounds played so far, in one string, so that part of a name can be looked
  // for.
  const heard = () => [...backend.plays.keys()].join(' ');
  const root = document.body.appendChild(document.createElement('div'));
  const text = await loadText('en');
  createRoot(root).render(
    <TextProvider text={text}>
      <SoundSettingsPage settings={settings} sound={sound} />
    </TextProvider>,
  );
  const option = (name: string) => page.getByTestId(`sound-option-${name}`);
  const restore = page.getByTestId('sound-reset-recommended');
  // Nothing has been changed yet, so there is nothing to restore.
  await expect.element(restore).not.toBeInTheDocument();

  await option('seal-slate').click();
  // Polled, because the sound may come a little after the click.
  await expect.poll(heard).toContain('seal_press/slate');
  expect(kept()).toEqual([['guest:tessavel_sound_seal', 'slate']]);
  await option('coin-off').click();
  // Two taps so far, two pulses: choosing 'off' for the coins still answers with one.
  expect(pulses).toEqual(['medium', 'medium']);

  // The arrow keys go through the options of one group.
  await userEvent.keyboard('{ArrowDown}');
  // The focus moves on from 'coin-off', and the choice moves with it.
  await expect.element(option('coin-cupronickel')).toHaveFocus();
  await expect.element(option('coin-cupronickel')).toBeChecked();

  // With sounds off, the options and the way back to the recommended ones are locked; the next
  // click on the switch frees them again.
  await page.getByTestId('sound-master-switch').click();
  await expect.element(option('seal-wood')).toBeDisabled();
  await expect.element(restore).toBeDisabled();
  await page.getByTestId('sound-master-switch').click();

  // Restoring removes the stored keys. Here the removal reports failure, so a toast must come and
  // the old choice must stay.
  const failure = vi.spyOn(preferences, 'remove').mockResolvedValue(false);
  await restore.click();
  await expect.poll(() => toasts.value).toHaveLength(1);
  await expect.element(option('seal-slate')).toBeChecked();
  // The real removal has to be back before the second try.
  failure.mockRestore();

  await restore.click();
  await expect.element(restore).not.toBeInTheDocument();
  await expect.element(option('seal-stone')).toBeChecked();
  // The chosen voices are gone from the store. What remains is the master switch, written when it
  // was turned off and on again; restoring leaves it alone.
  expect(kept()).toEqual([['guest:tessavel_sound_enabled', true]]);
});
