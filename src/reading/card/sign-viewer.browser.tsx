/*
 * Tests the sign viewer in a real browser, on stores made by a fixture: notes, keys, accounts,
 * washing a sign away and bringing it back, and what differs between zones. Signs are put into the
 * store and rendered as slips under the app's own UI root; then a sign is opened through the
 * service, and the tests type, click and press keys. Results are read from the page, the store and
 * the stack of layers. Turns, fades and saves take time, so most expectations are polled.
 */
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { regionFeaturesFor } from '#backend/region-features.ts';
import { patience } from '#base/patience.fixture.ts';
import { loadText } from '#l10n/load-text.ts';
import { TextProvider } from '#l10n/use-text.tsx';
import type { ServiceZone } from '#platform/service-zone.ts';
import { browserWindow } from '#platform/window.ts';
import { setRoutePages } from '#services/routes.ts';
import type { AppServices } from '#services/services.ts';
import type { PaperPlace } from '#services/sign-paper-args.ts';
import { openSignViewer, signSlip } from '#services/sign-viewer.ts';
import type { SignViewerOptions } from '#services/sign-viewer-args.ts';
import { ServicesContext } from '#services/use-services.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { carriedClaims, claimGuestRecords } from '#store/records/guest-claims.ts';
import { castOn, memoryDevice } from '#store/stores.fixture.ts';
import { appLayers } from '#ui/pages/layer-stack.ts';
import { UiRoot } from '#ui/pages/ui-root.tsx';
import { SilentBackend } from '#ui/sound/silent-backend.ts';
import { SoundService, sharedSound } from '#ui/sound/sound-service.ts';
import { SignViewer } from './viewer/sign-viewer.tsx';
import { SignViewerFrame } from './viewer/viewer-route.tsx';

/**
 * Shared by all tests here and only ever added to by the stub: a test that reads it has to empty
 * it first.
 */
const paperPlaces: PaperPlace[] = [];

/**
 * Takes the place of the paper's page. It shows nothing and only notes down where the paper was
 * asked to open.
 */
const paperStub = async () => ({
  default: () => null,
  frameFor({ anchor, messageId }: PaperPlace) {
    paperPlaces.push({ anchor, messageId });
    return undefined;
  },
});

beforeAll(() => {
  setRoutePages({
    signPaper: { screen: 'signPaper', load: paperStub },
    signViewer: {
      screen: 'signOverlay',
      // The viewer and its frame are the real ones; only the paper is replaced.
      load: async () => ({ default: SignViewer, frameFor: () => SignViewerFrame }),
    },
  });
  sharedSound.soundsEnabled = false;
});

/**
 * Stores the signs before anything is rendered. The rendering itself isn't awaited, so a test has
 * to wait for the elements it needs.
 */
async function shelfWith(signs: readonly SignResult[], zone: ServiceZone = 'global') {
  const device = await memoryDevice();
  const stores = await device.start();
  for (const sign of signs) await stores.readings.current.restoreSignEntry(sign);
  const sound = new SoundService({
    haptics: { pulse() {} },
    clock: device.platform.clock,
    lifecycle: device.lifecycle,
    hasBeenTouched: () => false,
    random: Math.random,
    backends: [() => new SilentBackend('test')],
  });
  const regionFeatures = regionFeaturesFor(zone);
  const { platform } = device;
  // Holds only some of the app's services, hence the cast: a component that asks for another one
  // finds undefined.
  const services = { ...stores, sound, zone, regionFeatures, platform } as unknown as AppServices;
  const text = await loadText('en');
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  root.render(
    <ServicesContext value={services}>
      <TextProvider text={text}>
        <UiRoot>
          {signs.map((sign) => (
            <div key={sign.id} {...signSlip(sign.id)} style={{ width: 80, height: 160 }}>
              {sign.content.transition}
            </div>
          ))}
        </UiRoot>
      </TextProvider>
    </ServicesContext>,
  );
  onTestFinished(() => {
    // The stack of layers outlives a test. A viewer left open would be counted by the next one.
    appLayers.closeAll();
    root.unmount();
  });
  return { readings: stores.readings.current, lifecycle: device.lifecycle, stores };
}

/**
 * Keeps to the current card, since another card in the page could carry the same test ids. It
 * answers at once, with null if the element isn't there, which suits checks that something is
 * gone.
 */
const inCard = (testId: string) =>
  document.querySelector<HTMLElement>(`[data-card="current"] [data-testid="${testId}"]`);
/**
 * For what has yet to appear: waits until the current card has it.
 */
const element = (testId: string) => vi.waitUntil(() => inCard(testId), patience);
const title = () => document.querySelector('[data-testid="full-sign-title"]:last-of-type');

async function open(sign: SignResult, options: SignViewerOptions = {}): Promise<void> {
  void openSignViewer(sign, { source: 'shelf', ...options });
  // Waits for the top layer to come to rest, so that keys and clicks don't meet a card still on
  // its way.
  await vi.waitUntil(() => appLayers.layers.at(-1)?.phase === 'settled', patience);
}

test('a note takes sixty characters, closes before the card does, and is kept', async () => {
  const sign = castOn(1);
  const { readings, lifecycle } = await shelfWith([sign]);
  await open(sign, { opensNote: true });
  const field = (await element('sign-note-field')) as HTMLTextAreaElement;
  await vi.waitUntil(() => document.activeElement === field, patience);
  // What has faded can't be reached by keys.
  expect(document.querySelector('[inert] [data-testid="full-sign-close"]')).not.toBeNull();

  // Each family is one letter to the reader but eight UTF-16 units, so sixty of them make a string
  // of 480. A limit that counted units would cut this short.
  await userEvent.fill(field, '👨‍👩‍👧'.repeat(60));
  // The sixty-first letter has to be refused, leaving the text as it was.
  await userEvent.type(field, 'x');
  expect(field.value).toBe('👨‍👩‍👧'.repeat(60));
  await userEvent.fill(field, 'Drink some water first.');

  // Leaving the app saves what is typed but doesn't end the note, so the field must still be there
  // afterwards.
  lifecycle.state.value = 'paused';
  await expect.poll(() => readings.entryNoteBody(sign.id)).toBe('Drink some water first.');
  expect(inCard('sign-note-field')).not.toBeNull();

  await userEvent.type(field, ' Then answer.');
  // The first Escape ends only the note and leaves the one layer standing; the second closes the
  // card.
  await userEvent.keyboard('{Escape}');
  await expect.poll(() => inCard('sign-note-field')).toBeNull();
  expect(appLayers.layers).toHaveLength(1);
  // Looks only for the added words, as typing clicks into the field first and may move the caret.
  await expect.poll(() => readings.entryNoteBody(sign.id)).toContain('Then answer.');
  await userEvent.keyboard('{Escape}');
  await expect.poll(() => appLayers.layers.length).toBe(0);
});

test('on a wide page a tap beside the note ends it, and the X closes the card with it', async () => {
  const { innerWidth, innerHeight } = window;
  // The tests share one page, so its size is put back for those that follow.
  onTestFinished(() => page.viewport(innerWidth, innerHeight));
  await page.viewport(1180, 820);
  const sign = castOn(1);
  const { readings } = await shelfWith([sign]);
  await open(sign, { opensNote: true });
  const field = page.getByTestId('sign-note-field');
  await userEvent.fill(field, 'By the sea');
  // The front lies beside the back here, so a click on it is a click beside the note.
  await userEvent.click(page.getByTestId('sign-face-front'));
  await expect.poll(() => field.query()).toBeNull();
  await expect.poll(() => readings.entryNoteBody(sign.id)).toBe('By the sea');

  await userEvent.click(page.getByTestId('sign-note-area'));
  await userEvent.fill(field, 'By the sea, at noon');
  // The note is still open at this point: closing the card has to keep the text without a step of
  // its own to end the note.
  await userEvent.click(page.getByTestId('full-sign-close'));
  await expect.poll(() => appLayers.layers.length).toBe(0);
  await expect.poll(() => readings.entryNoteBody(sign.id)).toBe('By the sea, at noon');
});

test('who puts the keyboard away has ended the note', async () => {
  const sign = castOn(1);
  const { readings } = await shelfWith([sign]);
  const { metrics } = browserWindow;
  const before = metrics.value;
  // The metrics belong to the window and not to this test, and have to be restored even if it
  // fails.
  onTestFinished(() => {
    metrics.value = before;
  });
  await open(sign, { opensNote: true });
  const field = (await element('sign-note-field')) as HTMLTextAreaElement;
  await vi.waitUntil(() => document.activeElement === field, patience);
  await userEvent.fill(field, 'Enough');
  // All at once, or the window's own news of its size comes in between.
  flushSync(() => {
    // The field must have seen the keyboard once: a height of 0 counts as put away only after one
    // like this 300.
    metrics.value = { ...before, keyboardHeight: 300 };
  });
  // The focus has to leave before the height drops. The field looks 100 ms after the keyboard has
  // gone and ends the note only if the body has the focus by then.
  field.blur();
  flushSync(() => {
    metrics.value = { ...before, keyboardHeight: 0 };
  });
  await expect.poll(() => inCard('sign-note-field')).toBeNull();
  await expect.poll(() => readings.entryNoteBody(sign.id)).toBe('Enough');
  // Ending the note this way must not turn the card: the back still faces the user.
  expect(inCard('sign-face-back')!.inert).toBe(false);
});

test('what can not be kept opens once more in its field, and holds nobody there', async () => {
  const sign = castOn(1);
  const { readings } = await shelfWith([sign]);
  await open(sign, { opensNote: true });
  // Fails each time it is called, so both attempts to close the note meet the same error.
  const save = vi.spyOn(readings, 'saveSignNote').mockRejectedValue(new Error('no room'));
  await userEvent.fill(await element('sign-note-field'), 'Not lost');
  // Enter closes the note and the save fails. As this is the first failure, the panel opens again
  // with the typed text.
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByText(/couldn’t be saved/)).toBeInTheDocument();
  expect(((await element('sign-note-field')) as HTMLTextAreaElement).value).toBe('Not lost');

  // This save fails too, but the field has reopened once already, so it now stays closed.
  await userEvent.keyboard('{Escape}');
  // Both saves must be over before a missing field proves anything; a reopening could only come
  // after the second.
  await expect.poll(() => save.mock.settledResults.length).toBe(2);
  await expect.poll(() => inCard('sign-note-field')).toBeNull();
  await userEvent.keyboard('{Escape}');
  await expect.poll(() => appLayers.layers.length).toBe(0);
  // Nothing was ever stored, so the text can only come from the draft that the readings hold on
  // to.
  await open(sign, { opensNote: true });
  expect(((await element('sign-note-field')) as HTMLTextAreaElement).value).toBe('Not lost');
});

test('a note on a card that another device washed away brings it back', async () => {
  const [sign, other] = [castOn(1), castOn(2)];
  const { readings } = await shelfWith([sign, other]);
  await open(sign, { opensNote: true });
  const field = await element('sign-note-field');
  await userEvent.fill(field, 'Not lost');
  // Done on the store behind the open card, which is how a change from another device would reach
  // it. The text was typed before and is still unkept.
  await readings.removeSignFromShelf(sign.id);
  await readings.purgeSignUserData(sign.id);
  await userEvent.keyboard('{Enter}');
  // Saving a note that isn't blank first brings the sign back, which this message tells; only then
  // is the note stored.
  await expect.element(page.getByText(/back in the Daybook/)).toBeInTheDocument();
  await expect.poll(() => readings.entryNoteBody(sign.id)).toBe('Not lost');
  // The order is compared too: the sign that came back stands after the one that stayed.
  expect(readings.shelfSigns.map(({ id }) => id)).toEqual([other.id, sign.id]);
});

test('keys page and turn, and a card that is left shows its front again', async () => {
  const signs = [castOn(3), castOn(2), castOn(1)];
  await shelfWith(signs);
  await open(signs[0]!, { signs });
  // Whether the front and the back are inert, in this order: [false, true] means that the front
  // shows.
  const faces = () =>
    ['sign-face-front', 'sign-face-back'].map((name) => inCard(name)?.hasAttribute('inert'));
  expect(faces()).toEqual([false, true]);
  await userEvent.keyboard('{Enter}');
  await expect.poll(faces).toEqual([true, false]);
  await userEvent.keyboard('{ArrowRight}');
  await expect.poll(() => title()?.textContent).toMatch(/2\s\/\s3/);
  // The card paged to starts on its front, although the one before it was left on its back.
  expect(faces()).toEqual([false, true]);
  await userEvent.keyboard('{ArrowLeft}');
  await expect.poll(() => title()?.textContent).toMatch(/1\s\/\s3/);
  // The first card was turned to its back before it was left, and must have been turned to its
  // front again since.
  expect(faces()).toEqual([false, true]);
});

test('a guest’s card goes on in the account that has it by now, in the middle of a note', async () => {
  const sign = castOn(1);
  const { readings: guest, stores } = await shelfWith([sign]);
  await guest.saveSignNote(sign.id, 'first');
  await open(sign, { opensNote: true });
  const field = await element('sign-note-field');
  // Only half of the word is typed as a guest; the rest follows once the account has changed.
  await userEvent.fill(field, 'sec');

  stores.settings.setCurrentScope('lin');
  const own = stores.readings.current;
  // The account has the same sign with the same first note before it claims the guest's records,
  // so that the open card can go on there.
  await own.restoreSignEntry(sign);
  await own.saveSignNote(sign.id, 'first');
  const { items, repository } = stores.readings;
  await claimGuestRecords(repository.store, items, 'lin');
  const records = [...repository.store.loadedRecords('guest').values()];
  const claims = carriedClaims(repository.store, items, records, () => ({}));
  await items.setItemValues('guest', claims);
  // The result can only be 'second' if the unkept 'sec' has come along to the account's readings.
  await userEvent.type(field, 'ond');
  await userEvent.keyboard('{Escape}');
  await expect.poll(() => own.entryNoteBody(sign.id)).toBe('second');
  // The guest keeps the old note, but the draft is gone there: it was moved, not copied.
  expect(guest.entryNoteBody(sign.id)).toBe('first');
  expect(guest.noteDraft(sign.id)).toBeUndefined();
});

test('a guest’s card that went to one account closes when somebody else signs in', async () => {
  const sign = castOn(1);
  const { readings: guest, stores } = await shelfWith([sign]);
  const { items, repository } = stores.readings;
  // The guest's records now belong to 'lin', so the card has nowhere to go when 'mei' signs in
  // below.
  await claimGuestRecords(repository.store, items, 'lin');
  await open(sign, { opensNote: true });
  await userEvent.fill(await element('sign-note-field'), 'of the guest');
  stores.settings.setCurrentScope('mei');
  await expect.poll(() => appLayers.layers.length).toBe(0);
  // What was typed is saved where it was written, with the guest, and nothing of it may appear in
  // the other account.
  await expect.poll(() => guest.entryNoteBody(sign.id)).toBe('of the guest');
  expect(stores.readings.current.entryNoteBody(sign.id)).toBe('');
});

test('a washed sign can be brought back with its note; one that stayed is said to have', async () => {
  const sign = castOn(1);
  const { readings } = await shelfWith([sign]);
  await readings.saveSignNote(sign.id, 'Kept');
  await open(sign);
  const hide = vi.spyOn(readings, 'removeSignFromShelf');
  // Answers false for one call only. After that the spy lets calls through to the real method, so
  // the second wash really removes the sign.
  hide.mockResolvedValueOnce(false);
  (await element('sign-wash-action')).click();
  await expect.element(page.getByText(/still in the Daybook/)).toBeInTheDocument();
  expect(readings.shelfSigns).toHaveLength(1);

  await open(sign);
  (await element('sign-wash-action')).click();
  await expect.element(page.getByText('Restore')).toBeInTheDocument();
  expect(readings.shelfSigns).toHaveLength(0);
  // The button has the focus by itself, which is why Enter alone is enough in the next step.
  await expect.element(page.getByRole('button', { name: 'Restore' })).toHaveFocus();
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => readings.shelfSigns.length).toBe(1);
  // Washing takes the sign off the shelf but leaves its note, so restoring has to show it again.
  expect(readings.entryNoteBody(sign.id)).toBe('Kept');
});

test('a sign can be kept, let go and kept again', async () => {
  const sign = castOn(1);
  await shelfWith([sign]);
  await open(sign);
  const button = page.getByTestId('sign-act-藏');
  // Each label is the one expected after a click. The sign starts out not kept, so the first click
  // gives 'Kept', and the four clicks go round twice.
  for (const label of ['Kept', 'Keep', 'Kept', 'Keep']) {
    (button.element() as HTMLElement).click();
    await expect.element(button).toHaveAttribute('aria-label', label);
  }
});

test('a commentary is shortened where a paper has the rest, and scrolls where there is none', async () => {
  const sign = castOn(1);
  await shelfWith([sign], 'cn');
  await open(sign);
  const scroller = await element('sign-commentary-scroll');
  // The text must really be longer than its window, or a scroller would prove nothing.
  expect(scroller.scrollHeight).toBeGreaterThan(scroller.clientHeight);
  expect(inCard('sign-commentary-tap')).toBeNull();
});

test.each<[ServiceZone, PaperPlace[]]>([
  ['global', [{ anchor: 'ask', messageId: 'msg_1' }]],
  ['cn', []],
])('a sign opened for a question goes on to it where one may ask: %s', async (zone, places) => {
  const sign = castOn(1);
  await shelfWith([sign], zone);
  // Emptied in place, as the stub adds to this very array.
  paperPlaces.length = 0;
  await open(sign, { asks: { messageId: 'msg_1' } });
  await element('sign-face-front');
  await expect.poll(() => paperPlaces).toEqual(places);
  // The button to ask follows the same rule as the paper: one where the paper was opened, none in
  // the zone where it wasn't.
  expect(page.getByTestId('sign-act-问').elements()).toHaveLength(places.length);
});
