/*
 * Drives a whole home screen through casts, pauses and passing days, then checks which rule the
 * card follows and which guidance events were stored. Each test opens its own screen into the
 * shared `fixture`, which is closed after it, and time moves by `fixture.pass`.
 */
import { afterEach, beforeAll, expect, test } from 'vitest';
import { ensureTimeZoneDatabase } from '#calendar/time-zones.ts';
import { guidanceOf } from '#guidance/guidance-engine.ts';
import { natalEntry } from '#store/birth/natal-entry.ts';
import { type HomeFixture, openHome } from '../home.fixture.ts';

beforeAll(ensureTimeZoneDatabase);

let fixture: HomeFixture;
afterEach(() => fixture.close());

const hourMs = 3_600_000;
/**
 * A function, because guidance is replaced as the screen changes and must be read anew for each
 * check.
 */
const rule = () => fixture.home.now.guidance.choice.rule;
/**
 * A key not yet written reads as an empty list.
 */
const stored = (name: string) =>
  JSON.parse(
    String(fixture.services.settings.preferences.get(`tessavel_guidance_${name}`) ?? '[]'),
  );
const events = () => (stored('events') as { event: string }[]).map(({ event }) => event);

// Five minutes of rest (3,600,000 / 12 ms) still give one impression; the second needs the screen
// to be left and entered again.
test('a hint is noted once while the screen rests, and again after something lay over it', async () => {
  fixture = await openHome();
  await fixture.pass(hourMs / 12);
  expect(events()).toEqual(['impression']);
  fixture.home.life.setActive(false);
  await fixture.pass(1000);
  fixture.home.life.setActive(true);
  await fixture.pass(1000);
  expect(events()).toEqual(['impression', 'impression']);
});

test('what is sent away makes room for the plain hint until the next day', async () => {
  fixture = await openHome();
  expect(rule()).toBe('R1');
  fixture.home.hints.hideForToday();
  expect(rule()).toBe('R0');
  await fixture.pass(24 * hourMs);
  expect(rule()).toBe('R1');
});

test('today’s card, opened by the button and closed, no longer invites to itself', async () => {
  fixture = await openHome();
  const { home } = fixture;
  home.tryStartCast();
  await fixture.pass(1000);
  await fixture.closeSign();
  expect(rule()).toBe('R7');
  home.followGuidance();
  await fixture.closeSign();
  expect(rule()).toBe('R0');
});

// `collapsePanel` from the method page calls `hints.leave`, which settles the followed hint as
// dismissed.
test('a way that comes to nothing counts as dismissed', async () => {
  fixture = await openHome();
  const { home } = fixture;
  home.chooseCastMethod('text');
  home.followGuidance();
  home.collapsePanel();
  expect(rule()).toBe('R0');
  expect(events()).toContain('dismiss');
});

// Unlike the test before, the page is closed by the return after an hour, which forgets the hint
// before collapsing the panel, so no dismissal is stored.
test('a way that was left with the app for long is forgotten', async () => {
  fixture = await openHome();
  const { home, lifecycle } = fixture;
  home.chooseCastMethod('text');
  home.followGuidance();
  lifecycle.state.value = 'paused';
  await fixture.pass(hourMs);
  lifecycle.state.value = 'resumed';
  expect(home.now.mode).toBe('today');
  expect(events()).not.toContain('dismiss');
});

// A year alone is enough for the entry to count as present.
test('a birth ends the invitation to one for good', async () => {
  fixture = await openHome();
  const { natal } = fixture.services;
  await natal.setEntry(natalEntry({ year: 1990 }));
  expect(stored('lifetime').R14).toMatchObject({ completed: true });
  expect(guidanceOf(fixture.services).evaluate().context.natalPresent).toBe(true);
});
