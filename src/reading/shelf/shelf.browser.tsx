/*
 * Tries the shelf in a real browser: washing and restoring, marks for questions, the search across
 * accounts, and the scroll position when signs arrive. phoneWith builds the services on a device
 * in memory and puts the signs in; shelfWith also draws ShelfTab with them and waits for its first
 * slip. The tests then act through the page or the stores and poll until the result shows, since
 * most of what they wait for comes later than the call that starts it.
 */
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { patience } from '#base/patience.fixture.ts';
import { loadText } from '#l10n/load-text.ts';
import { TextProvider } from '#l10n/use-text.tsx';
import { AppShell } from '#services/app-shell.ts';
import { accountThatAsked } from '#services/asked.fixture.ts';
import type { AppServices } from '#services/services.ts';
import { ServicesContext } from '#services/use-services.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { castOn, memoryDevice } from '#store/stores.fixture.ts';
import { UiRoot } from '#ui/pages/ui-root.tsx';
import { toasts } from '#ui/sheets/toast.ts';
import { SilentBackend } from '#ui/sound/silent-backend.ts';
import { SoundService } from '#ui/sound/sound-service.ts';
import type { HookedCardPhase } from '../wash/hooked-card-controller.ts';
import { ShelfTab } from './shelf-tab.tsx';
import { ShelfWash } from './wash/shelf-wash.ts';

/**
 * `asked` maps a sign's id to its number of questions.
 */
async function phoneWith(signs: readonly SignResult[], asked?: Record<string, number>) {
  const device = await memoryDevice();
  const stores = await device.start();
  for (const sign of signs) await stores.readings.current.restoreSignEntry(sign);
  await stores.settings.preferences.set('tessavel_sign_wash_hint_seen', true);
  const sound = new SoundService({
    haptics: { pulse() {} },
    clock: device.platform.clock,
    lifecycle: device.lifecycle,
    hasBeenTouched: () => false,
    random: Math.random,
    backends: [() => new SilentBackend('test')],
  });
  const shell = new AppShell();
  const accountScope = accountThatAsked(asked);
  const services = { ...stores, sound, shell, accountScope, platform: device.platform };
  // The cast covers a set of services that holds just what is put together here; whatever else is
  // read from it is undefined. `own` is the readings of the scope at the start and doesn't follow
  // a later change of account.
  return { services: services as unknown as AppServices, own: stores.readings.current };
}

/**
 * Needs at least one sign: with none, the wait for a slip at the end would run out.
 */
async function shelfWith(signs: readonly SignResult[], asked?: Record<string, number>) {
  const phone = await phoneWith(signs, asked);
  const text = await loadText('en');
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  root.render(
    <ServicesContext value={phone.services}>
      <TextProvider text={text}>
        <UiRoot>
          <div style={{ position: 'relative', height: 800 }}>
            <ShelfTab />
          </div>
        </UiRoot>
      </TextProvider>
    </ServicesContext>,
  );
  // The shelf has to go with its test, or the next one would find two sets of slips in the
  // document.
  onTestFinished(() => root.unmount());
  await vi.waitUntil(() => slips().length > 0, patience);
  return phone;
}

/**
 * Looks in the page anew with each call, so it fits into polling. An element kept from before may
 * have left the page.
 */
const slips = () => [...document.querySelectorAll<HTMLElement>('[data-slip]')];
const shownIds = () => slips().map(({ dataset }) => dataset.slip);
const focusedLabel = () => document.activeElement?.getAttribute('aria-label') ?? '';

// Leaving while the slip still soaks calls the wash off and the sign stays. From lifting on,
// leaving finishes the wash and the sign is gone.
test.each<[HookedCardPhase, boolean]>([
  ['soaking', false],
  ['lifting', true],
  ['unhooking', true],
  ['falling', true],
])('a shelf that is left while a slip is %s: the sign goes? %s', async (phase, goes) => {
  const sign = castOn(1);
  const { services, own } = await phoneWith([sign]);
  const { readings, sound } = services;
  const rectOf = () => ({ left: 0, top: 0, right: 77, bottom: 188 });
  const wash = new ShelfWash({ readings, sound, rectOf });
  // The point lies inside the rectangle above, 77 wide and 188 high, and the wash must agree to
  // begin.
  expect(wash.begin(sign, { x: 10, y: 10 }, own)).toBe(true);
  const [{ card } = { card: undefined }] = wash.lifted.value;
  // Looks every 5 ms, because a short phase could slip by between slower looks.
  await vi.waitUntil(() => card?.phase === phase, { ...patience, interval: 5 });
  wash.leave();
  // The sign is busy until its removal is settled one way or the other; only then does the shelf's
  // content tell the outcome.
  await vi.waitUntil(() => !readings.busySignIds.value.has(sign.id), patience);
  expect(own.shelfSigns).toEqual(goes ? [] : [sign]);
});

test('with keys alone a sign is reached, washed away and brought back with its note', async () => {
  const signs = [castOn(3), castOn(2), castOn(1)];
  const { own } = await shelfWith(signs);
  await own.saveSignNote(signs[1]!.id, 'Keep this');
  slips()[0]!.querySelector('button')!.focus();
  // The arrow leads from the first slip to the middle one, whose neighbours on both sides then
  // show that no other sign went.
  await userEvent.keyboard('{ArrowRight}');
  const label = focusedLabel();
  expect(label).toContain('Day');

  // Tab stays within the slip and reaches its wash button, as the two buttons of the tab stop
  // share their tabIndex.
  await userEvent.keyboard('{Tab}{Enter}');
  // The focus must arrive on the button that restores by itself, or the next Enter would do
  // something else.
  await vi.waitUntil(() => document.activeElement?.textContent === 'Restore', patience);
  expect(shownIds()).toEqual([signs[0]!.id, signs[2]!.id]);

  await userEvent.keyboard('{Enter}');
  await vi.waitUntil(() => shownIds().length === 3, patience);
  expect(shownIds()).toEqual(signs.map(({ id }) => id));
  expect(own.entryNoteBody(signs[1]!.id)).toBe('Keep this');
  await vi.waitUntil(() => document.body.textContent.includes('Restored'), patience);
});

test('a sign that could not be removed is on the shelf again, and nobody says it went', async () => {
  const { services } = await shelfWith([castOn(1)]);
  // The failure is put in after the shelf is drawn, so that only the wash meets it.
  vi.spyOn(services.readings, 'washSignFromShelf').mockRejectedValue(new Error('full'));
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  // What the tests before said may still be on screen, and goes slowly.
  toasts.value = [];
  // An old offer to restore must be gone first, or the check below that there is none would fail
  // for the wrong reason.
  await vi.waitUntil(() => !document.body.textContent.includes('Restore'), patience);
  slips()[0]!.querySelectorAll('button')[1]!.click();
  await vi.waitUntil(() => document.body.textContent.includes('couldn’t be washed'), patience);
  expect(document.body.textContent).not.toContain('Restore');
  // The slot is inert while its slip is lifted, so this shows that the slip can be used again.
  expect(slips()[0]!.inert).toBe(false);
});

test('a sign that was asked about is marked, and not one for which a question is written', async () => {
  const [asked, writing] = [castOn(2), castOn(1)];
  // Three questions against none: an entry with 0 stands for a question that is only being
  // written.
  await shelfWith([asked, writing], { [asked.id]: 3, [writing.id]: 0 });
  const labels = () => slips().map((slip) => slip.querySelector('button')!.ariaLabel);
  // The mark of the first slip is waited for, so that its absence on the second means more than
  // that the summaries hadn't come yet.
  await vi.waitUntil(() => labels()[0]?.includes('Asked'), patience);
  expect(labels()[1]).not.toContain('Asked');
});

test('what somebody looks for goes on in their account, and leaves with it', async () => {
  const sign = castOn(1);
  const { services } = await shelfWith([sign]);
  const { settings, readings } = services;
  const field = () => document.querySelector<HTMLInputElement>('[type=search]')!;
  document.querySelector<HTMLElement>('[data-testid=shelf-search-toggle]')!.click();
  await userEvent.type(field(), 'Flamingoes');
  settings.setCurrentScope('lin');
  // After the change of scope `readings.current` belongs to the account, so the sign is put in
  // there, too.
  await readings.current.restoreSignEntry(sign);
  // The text for no match quotes the search, so this shows that the words still filter in the
  // account.
  await vi.waitUntil(() => document.body.textContent.includes('“Flamingoes”'), patience);
  expect(field().value).toBe('Flamingoes');
  // Leaving the account gives the shelf a new key, which empties the field and brings the sign
  // back into view.
  settings.setCurrentScope(undefined);
  await vi.waitUntil(() => field().value === '', patience);
  expect(shownIds()).toEqual([sign.id]);
});

test('newer signs that come leave what is read where it is', async () => {
  // days(61, 40) gives 61 to 100, so with the first 60 there are 100 signs.
  const days = (from: number, count: number) => Array.from({ length: count }, (_, n) => from + n);
  const { own } = await shelfWith(days(1, 60).map(castOn));
  let scroller = slips()[0]!.parentElement!;
  while (getComputedStyle(scroller).overflowY !== 'auto') scroller = scroller.parentElement!;
  scroller.scrollTop = 900;
  const read = castOn(40).id;
  const topOf = (id: string) =>
    slips()
      .find(({ dataset }) => dataset.slip === id)
      ?.getBoundingClientRect().top;
  // A slip may not be drawn yet after the jump, and then has no top to compare.
  await vi.waitUntil(() => topOf(read) !== undefined, patience);
  const before = topOf(read)!;
  for (const day of days(61, 40)) await own.restoreSignEntry(castOn(day));
  await vi.waitUntil(() => document.body.textContent.includes('100 cards'), patience);
  // A slip that is still gliding would be measured on its way.
  await vi.waitUntil(() => document.getAnimations().length === 0, patience);
  // A precision of -1 allows a difference of less than 5 pixels.
  expect(topOf(read)).toBeCloseTo(before, -1);
  // The scroller has moved from 900 to beyond 2,000 to make up for the slips that came in above.
  expect(scroller.scrollTop).toBeGreaterThan(2000);
});
