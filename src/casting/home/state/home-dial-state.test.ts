/*
 * Checks which steps the panel has, and how the home screen's state behaves as time passes,
 * accounts change and signs are cast. The first group calls the step functions directly, with one
 * phone size. In the second, a test opens its own fixture, acts on its home and mostly lets time
 * pass before it looks, since closing pages, ticks and lookups finish later. The fixture lives in
 * Berlin's time, one hour ahead of UTC on the March dates used here, so 23:00Z is midnight. Cities
 * 7 and 8 are Munich and Berlin.
 */
import { afterEach, beforeAll, describe, expect, test } from 'vitest';
import { ensureTimeZoneDatabase } from '#calendar/time-zones.ts';
import { textInNode } from '#l10n/build/text-in-node.ts';
import { observerPlaceRevision, setObserver } from '#place/location/solar-observer.ts';
import {
  clearedPlace,
  noPlace,
  type PlaceField,
  setPlaceCity,
  setPlaceManual,
} from '#place/picker/place-field.ts';
import { bumpSharedRevision } from '#services/revisions.ts';
import type { DeviceLayout } from '#ui/layout/device-layout.ts';
import { type HomeFixture, openHome } from '../home.fixture.ts';
import { homeDialLayoutFor } from '../plate/home-dial-layout.ts';
import { castModeOf } from './home-view.ts';
import { initialHomeView } from './initial-home-view.ts';
import { availableStepsFor, nearestAvailableStep, pageStops, panelStops } from './panel-steps.ts';

beforeAll(ensureTimeZoneDatabase);

const hourMs = 3_600_000;

const phone: DeviceLayout = {
  size: { width: 390, height: 844 },
  padding: { left: 0, top: 47, right: 0, bottom: 34 },
  displayFeatures: [],
  screen: 'unknown',
  duo: { isDuo: false, duoSource: '' },
};

describe('the steps of the panel', () => {
  // The same fit doesn't leave the same steps on every page: with 'merged' the text page goes from
  // 0 straight to 2, while the dial page stops at 1. Coins in hand hold their page at 0.
  test.each([
    ['method:text', 'none', false, [0, 1, 2]],
    ['method:text', 'merged', false, [0, 2]],
    ['method:text', 'noLarge', false, [0, 1]],
    ['method:dial', 'merged', false, [0, 1]],
    ['method:coins', 'none', true, [0]],
    ['fact:term', 'none', true, [1]],
  ] as const)('%s has those for which there is room (%s)', (key, fit, coinsInHand, steps) => {
    expect(availableStepsFor(key, fit, coinsInHand)).toEqual(steps);
  });

  // In the first row 1 is as far from 0 as from 2, and the tie goes to the higher step.
  test.each([
    [1, [0, 2], 2],
    [2, [0, 1], 1],
    [2, [0], 0],
    [0, [1], 1],
  ])('step %d of %j is %d', (step, available, expected) => {
    expect(nearestAvailableStep(available, step)).toBe(expected);
  });

  test('each lies above the one before, also when a keyboard leaves little room', () => {
    // A keyboard of 600 leaves 244 of the phone's 844, less than the 358 and 400 wanted here for
    // steps 1 and 2. The stops must stay apart even then.
    const heights = { atStep0: 184, atStep1: 358, contentAtStep2: 400 };
    for (const keyboardHeight of [0, 340, 600]) {
      const layout = homeDialLayoutFor(phone, { keyboardHeight });
      const stops = [
        panelStops(layout, { topBlock: 66, middleBlock: 148, lowerBlock: 330 }),
        pageStops(layout, 'method:text', 'none', heights),
        pageStops(layout, 'method:dial', 'none', heights),
        pageStops(layout, 'fact:term', 'none', heights),
      ];
      // Stops shrink from low to high, so a step that lies higher has the smaller number. With a
      // keyboard the first entry, that of panelStops, is left out and the three pages are checked
      // alone.
      for (const [low, middle, high] of stops.slice(keyboardHeight > 0 ? 1 : 0)) {
        expect(low - middle).toBeGreaterThanOrEqual(1);
        expect(middle - high).toBeGreaterThanOrEqual(1);
      }
    }
  });
});

describe('the home screen', () => {
  let fixture: HomeFixture;
  afterEach(() => fixture.close());

  const method = () => castModeOf(fixture.home.now).key;

  // The second after the return gives what starts on 'resumed' time to finish, so a check that
  // follows sees the settled state.
  async function leaveAppFor(ms: number): Promise<void> {
    fixture.lifecycle.state.value = 'paused';
    await fixture.pass(ms);
    fixture.lifecycle.state.value = 'resumed';
    await fixture.pass(1000);
  }

  test('half an hour away closes the page; question and method stay', async () => {
    fixture = await openHome();
    fixture.home.chooseCastMethod('text');
    await fixture.pass(500);
    fixture.home.inputs.update({ question: 'Where to?' });
    // absenceSince calls an absence long from 30 minutes on, so 29 and 31 lie on either side of
    // the limit. The two aren't added up: coming back in between starts a new count.
    await leaveAppFor(29 * 60_000);
    expect(fixture.home.now.mode).toBe('method');
    await leaveAppFor(31 * 60_000);
    expect(fixture.home.now).toMatchObject({ mode: 'today', castInput: { question: 'Where to?' } });
    expect(method()).toBe('text');
  });

  test('the dock comes back once a page has left, and not while it is opened again', async () => {
    fixture = await openHome();
    const { home, services, pass } = fixture;
    const isHidden = () => services.shell.bottomBarHidden.value;
    home.panel.setLayout(homeDialLayoutFor(phone));
    home.chooseCastMethod('text');
    expect(isHidden()).toBe(true);
    await pass(500);
    home.collapsePanel();
    await pass(100);
    // The page opens again 100 ms after it was closed, before the dock was due. Were the first
    // return not called off, the dock would show up during the 500 ms that follow.
    home.chooseCastMethod('numbers');
    await pass(500);
    expect(isHidden()).toBe(true);
    home.collapsePanel();
    // Still hidden after 200 ms and back after 300: the dock's return falls between the two,
    // counted from the second collapse.
    await pass(200);
    expect(isHidden()).toBe(true);
    await pass(100);
    expect(isHidden()).toBe(false);
  });

  // In Berlin the first row goes from 23:30 to 00:30, past midnight. The second goes from 22:30 to
  // 23:30, past the 23:00 at which its day begins, though the calendar date stays the same.
  test.each([
    ['civil_00', '2026-03-10T22:30Z', '2026-03-10T23:30Z'],
    ['zi_23', '2026-03-10T21:30Z', '2026-03-10T22:30Z'],
  ] as const)('a new day under %s takes back inputs and method', async (policy, before, after) => {
    fixture = await openHome({ nowMs: Date.parse(before) });
    await fixture.services.settings.putSetting('pillarDayPolicy', policy);
    fixture.home.chooseCastMethod('numbers');
    fixture.home.inputs.update({ numbers: [1, 2, 3] });
    await fixture.pass(Date.parse(after) - Date.parse(before));
    // An open page isn't emptied under somebody's hands.
    expect(fixture.home.now.castInput.numbers).toEqual([1, 2, 3]);
    fixture.home.collapsePanel();
    await fixture.pass(500);
    expect(fixture.home.now.castInput.numbers).toEqual([undefined, undefined, undefined]);
    // HomeDay keeps the change of day in mind while an open page forbids another method. Three
    // ticks a minute make one every 20 seconds, so by now one has come and the method of the new
    // day is taken at the latest.
    await fixture.pass(20_000);
    expect(method()).toBe('time');
  });

  test('question and place go with the guest who signs in, and not to whoever comes next', async () => {
    fixture = await openHome();
    const { home, services } = fixture;
    const { settings } = services;
    home.chooseCastMethod('text');
    await fixture.pass(500);
    const place = setPlaceManual('At the clinic');
    home.inputs.update({ question: 'Where to?', place });
    // An undefined scope is the guest. From guest to 'lin' the page and its inputs go along; from
    // 'lin' back to the guest, without leavesPages, they are dropped at once.
    settings.setCurrentScope('lin');
    expect(home.now).toMatchObject({ mode: 'method', castInput: { question: 'Where to?', place } });
    settings.setCurrentScope(undefined);
    expect(home.now).toMatchObject({ mode: 'today', castInput: { question: '', place: noPlace } });
  });

  test('after others, everybody has the place of their own last card', async () => {
    fixture = await openHome();
    const { home, services, pass } = fixture;
    const castAt = async (label: string) => {
      home.inputs.update({ place: setPlaceManual(label) });
      home.tryStartCast();
      await pass(1000);
      await fixture.closeSign();
    };
    // Reading a place changes the scope, so the order of the calls below matters: an array is
    // filled from left to right, and the guest is current before 'lin' or 'mei' comes.
    const placeOf = (accountId?: string) => {
      services.settings.setCurrentScope(accountId);
      return home.now.castInput.place.label;
    };
    await castAt('At the lake');
    // The place the guest has just typed goes along at the first sign-in. Later the guest has it
    // back from the last card, and then 'mei', who has no card yet, gets an empty place.
    expect(placeOf('lin')).toBe('At the lake');
    await castAt('Rome');
    expect([placeOf(), placeOf('lin')]).toEqual(['At the lake', 'Rome']);
    expect([placeOf(), placeOf('mei')]).toEqual(['At the lake', '']);
  });

  test('what somebody has left goes once a card was cast by another method', async () => {
    fixture = await openHome();
    const { home, services, pass } = fixture;
    services.settings.setCurrentScope('lin');
    home.inputs.update({ question: 'Where to?' });
    home.chooseCastMethod('time');
    await pass(500);
    services.settings.setCurrentScope(undefined, { leavesPages: true });
    home.tryStartCast();
    await pass(1000);
    // The cast alone doesn't empty the question that was left behind; it goes when the sign is
    // closed.
    expect(home.now.castInput.question).toBe('Where to?');
    await fixture.closeSign();
    expect(home.now.castInput.question).toBe('');
  });

  test.each([
    ['lin', 'method', 'Where to?'],
    ['somebody-else', 'today', ''],
  ])('when a session ends, an open page waits for its owner: %s', async (next, mode, question) => {
    fixture = await openHome();
    const { home, services } = fixture;
    const { settings } = services;
    settings.setCurrentScope('lin');
    home.chooseCastMethod('text');
    await fixture.pass(500);
    home.inputs.update({ question: 'Where' });
    // With leavesPages the page stays open although nobody is signed in, and what is typed
    // meanwhile still belongs to it: 'lin' comes back to 'Where to?' and not to 'Where'.
    settings.setCurrentScope(undefined, { leavesPages: true });
    home.inputs.update({ question: 'Where to?' });
    settings.setCurrentScope(next);
    expect(home.now).toMatchObject({ mode, castInput: { question } });
    // Closing the page must not bring back anything else: the owner keeps the question, and the
    // other person's stays empty.
    home.collapsePanel();
    expect(home.now.castInput.question).toBe(question);
  });

  test('a question that is written past midnight stays', async () => {
    fixture = await openHome({ nowMs: Date.parse('2026-03-10T22:59Z') });
    fixture.home.chooseCastMethod('text');
    fixture.home.inputs.update({ question: 'Where' });
    await fixture.pass(2 * 60_000);
    // The page was opened at 23:59 and it is now 00:01. This edit makes the question one of the
    // new day, so closing the page keeps it, unlike the numbers above, which nobody touched after
    // the day had changed.
    fixture.home.inputs.update({ question: 'Where to?' });
    fixture.home.collapsePanel();
    await fixture.pass(500);
    expect(fixture.home.now.castInput.question).toBe('Where to?');
  });

  test('a city has its name in another language, and what was typed stays', async () => {
    fixture = await openHome();
    const { home, pass } = fixture;
    home.setText(textInNode('en'));
    const nameAfter = async (place: PlaceField) => {
      home.inputs.update({ place });
      home.setText(textInNode('zh'));
      await pass(10);
      // A city gets its new name a little after setText, not within it. Right after the switch
      // back to English the Chinese name is therefore still there to be read.
      home.setText(textInNode('en'));
      return home.now.castInput.place.label;
    };
    expect(await nameAfter(setPlaceCity(7, 'Munich'))).toBe('慕尼黑');
    expect(await nameAfter(setPlaceManual('Munich'))).toBe('Munich');
  });

  test('a place that the phone has found is looked for anew by who comes back', async () => {
    fixture = await openHome();
    const { home, position, services, pass } = fixture;
    position.answer = 'granted';
    const placeAfter = async (ms: number) => {
      await leaveAppFor(ms);
      return home.now.castInput.place.label;
    };
    await services.location.refreshPermissionStatus();
    home.setText(textInNode('en'));
    await pass(1000);
    expect(home.now.castInput.place.label).toBe('Munich');
    position.place = { latitude: 52.5, longitude: 13.4 };
    // The phone has moved, and 15 hours later the found place is looked for again. Once it finds
    // nothing, the old name doesn't stay but gives way to an empty one.
    expect(await placeAfter(15 * hourMs)).toBe('Berlin');
    const { place } = position;
    position.place = undefined;
    expect(await placeAfter(15 * hourMs)).toBe('');
    position.place = place;
    // An empty place that nobody has cleared is filled even after one second away.
    expect(await placeAfter(1000)).toBe('Berlin');
    await setObserver(services.settings, 7);
    home.inputs.choosePlace({ label: 'Hamburg', kind: 'auto', near: false });
    expect(await placeAfter(1000)).toBe('Berlin');
    // A place cleared by hand differs from one not found: it stays empty, though the phone could
    // still answer Berlin. A chosen city stays as well.
    home.inputs.choosePlace(clearedPlace);
    expect(await placeAfter(15 * hourMs)).toBe('');
    home.inputs.update({ place: setPlaceCity(7, 'Munich') });
    expect(await placeAfter(15 * hourMs)).toBe('Munich');
  });

  test('another city in the settings is the place of the cast, unless somebody chose one', async () => {
    fixture = await openHome();
    const { home, services, pass } = fixture;
    home.setText(textInNode('en'));
    const placeIn = async (cityId: number) => {
      await setObserver(services.settings, cityId);
      observerPlaceRevision.value += 1;
      await pass(10);
      return home.now.castInput.place.label;
    };
    // While the place comes from the settings it follows them, from city 7 to city 8. A typed one
    // ends this, so going back to 7 changes nothing.
    expect([await placeIn(7), await placeIn(8)]).toEqual(['Munich', 'Berlin']);
    home.inputs.update({ place: setPlaceManual('At the lake') });
    expect(await placeIn(7)).toBe('At the lake');
  });

  test('a day that begins at 23:00 has its pillar as soon as this is set', async () => {
    // It is 23:30 in Berlin: still the old day if days begin at midnight, already the next if they
    // begin at 23:00. No time passes after the revision is raised, so the pillar must follow at
    // once.
    fixture = await openHome({ nowMs: Date.parse('2026-03-10T22:30Z') });
    const dayNumber = () => fixture.home.now.momentSnapshot.pillars.dayNumber;
    const before = dayNumber();
    await fixture.services.settings.putSetting('pillarDayPolicy', 'zi_23');
    bumpSharedRevision();
    expect(dayNumber()).toBe(before + 1);
  });

  test('at rest it follows the time, and neither draws nor logs without need', async () => {
    fixture = await openHome();
    let changes = 0;
    fixture.home.view.listen(() => {
      changes += 1;
    });
    const logged = fixture.log.length;
    // An hour has 180 ticks but 60 new minutes. A view changed at every tick would go well over
    // the limit of 100.
    await fixture.pass(hourMs);
    // A new minute or another sky; three ticks a minute look for them.
    expect(changes).toBeLessThan(100);
    expect(fixture.log).toHaveLength(logged);
    expect(Date.now() - fixture.home.now.momentSnapshot.instantMs).toBeLessThan(60_000);
  });

  test('a session tells what was given up, and falls back once for a reason', async () => {
    fixture = await openHome();
    fixture.position.answer = 'deniedForever';
    await fixture.services.location.refreshPermissionStatus();
    fixture.home.chooseCastMethod('text');
    fixture.home.inputs.update({ question: 'Where to?' });
    fixture.home.chooseCastMethod('observed');
    // Both messages give the same reason, and CastSession logs a reason once in a session, so a
    // single heading_unavailable is expected.
    for (const _ of [1, 2]) fixture.compass.send({ unavailable: true });
    fixture.home.chooseCastMethod('time');
    // An 'abandon' needs progress above 0. The text session had a question to lose; 'time' and
    // 'observed' had nothing put in and end without a step.
    expect(fixture.steps()).toEqual([
      'time open',
      'text open',
      'text abandon',
      'observed open',
      'observed fallback location_denied',
      'observed fallback heading_unavailable',
      'time open',
    ]);
  });

  test('a link waits for the screen, and for a sign to be closed', async () => {
    fixture = await openHome();
    fixture.home.requestMethodFromLink('nonsense');
    expect(method()).toBe('time');
    fixture.home.tryStartCast();
    await fixture.pass(500);
    // The sign just cast is still open, so the link is kept and the method stays 'time' until
    // closeSign.
    fixture.home.requestMethodFromLink('coins');
    expect(method()).toBe('time');
    await fixture.closeSign();
    expect([method(), fixture.home.now.mode]).toEqual(['coins', 'method']);
    // Only a tap may ask for the sensor.
    expect(fixture.motion.calls).toEqual([]);
    fixture.home.coins.tossNextLine();
    expect(fixture.motion.calls).toEqual(['ask']);
  });

  test('the sky is that of the city that keeps its clock, until the device tells where it is', async () => {
    fixture = await openHome();
    expect(fixture.home.now.observerBasis).toMatchObject({
      kind: 'zone',
      city: { name: 'Berlin' },
    });
    expect(fixture.home.now.ambientSky?.sunAltitude).toBeGreaterThan(20);
    fixture.position.answer = 'granted';
    await fixture.services.location.currentLocation();
    await fixture.pass(100);
    // City 7 is Munich, where the fixture's phone is by default. The kind is 'device' all the
    // same, since the city is only derived from the position.
    expect(fixture.home.now.observerBasis).toMatchObject({ kind: 'device', cityId: 7 });
  });

  test.each<[string, PlaceField['kind'], number | undefined, string]>([
    ['typed', 'manual', undefined, 'Munich'],
    ['chosen', 'city', 7, 'Munich'],
    ['found', 'auto', 7, ''],
  ])(
    'the next visit begins with the scene of the last cast; a place that was %s',
    async (_, kind, value, label) => {
      fixture = await openHome();
      await fixture.home.inputs.chooseScene('travel');
      fixture.home.inputs.choosePlace({ label: 'Munich', kind, value, near: false });
      fixture.home.tryStartCast();
      await fixture.pass(500);
      // Building the first view again from the same services stands for the next visit. A found
      // place isn't taken over, as the phone may be elsewhere by then; the scene is, in all three
      // cases.
      const { castInput } = initialHomeView(fixture.services);
      expect(castInput).toMatchObject({ scene: 'travel', place: { label } });
    },
  );

  test('a city that was never chosen for a cast makes room for the next one in the settings', async () => {
    fixture = await openHome();
    await setObserver(fixture.services.settings, 7);
    fixture.home.setText(textInNode('en'));
    await fixture.pass(10);
    fixture.home.tryStartCast();
    await fixture.pass(500);
    // The card names the city from the settings, but the next visit starts with an empty place.
    // Kept like a chosen one, Munich would block a city set later.
    expect(fixture.opened[0]!.input.place).toBe('Munich');
    expect(initialHomeView(fixture.services).castInput.place.label).toBe('');
  });

  test.each(['is cast', 'is given up'])(
    'the scene of an evening hint goes once its question %s, and the chosen one is back',
    async (fate) => {
      fixture = await openHome({ nowMs: Date.parse('2026-03-09T19:00Z') });
      const { home, opened, pass } = fixture;
      await home.inputs.chooseScene('work');
      home.tryStartCast();
      await pass(1000);
      await fixture.closeSign();
      // The first cast makes 'work' the chosen scene. A day later it is again shortly after 20:00
      // in Berlin, and the evening hint proposes a text.
      await pass(24 * hourMs);
      expect(home.now).toMatchObject({ guidance: { choice: { rule: 'R6', method: 'text' } } });

      home.followGuidance();
      await pass(500);
      home.inputs.update({ question: 'What was good today?' });
      expect(home.now.castInput.scene).toBe('review');
      if (fate === 'is cast') home.startCastFromPill();
      else home.collapsePanel();
      await pass(3000);
      expect(home.now.castInput.scene).toBe('work');
      // The card cast from the hint bears 'review', although the view is already back at 'work':
      // the scene is put back after the cast has used it.
      const scenes = opened.map(({ input }) => input.scene);
      expect(scenes).toEqual(fate === 'is cast' ? ['work', 'review'] : ['work']);
    },
  );

  test('the shelf shows that a sign was cast, until it was seen there', async () => {
    fixture = await openHome();
    const { shell, readings } = fixture.services;
    fixture.home.tryStartCast();
    await fixture.pass(500);
    await fixture.closeSign();
    expect(shell.tabBadges.value.has('shelf')).toBe(true);
    // The mark is stored under the id of the sign and in the guest's items, because nobody is
    // signed in here.
    const seen = { kind: 'local.seen', id: fixture.opened[0]!.id, payload: {} };
    await readings.items.setItemValues('guest', [seen]);
    expect(shell.tabBadges.value.has('shelf')).toBe(false);
  });
});
