/*
 * Sets up a catalogue page on which sliders, switches and a date stand in for a user's day and
 * history, to see which guidance follows. The control values are turned into a GuidanceContext,
 * the built-in rules choose from it, and the result is put into a HomeDialState made for this
 * page. The real GuidanceCard then draws from that state through the context provider. The line
 * below the card names the rule, action and method chosen.
 */
import { useLayoutEffect, useState } from 'react';
import { msPerDay } from '#calendar/clock-reading.ts';
import { dayKeyForSettings, homeTimeZoneOf } from '#calendar/day-keys.ts';
import { ZoneClock } from '#calendar/zone-clock.ts';
import { chooseGuidance } from '#guidance/choose-guidance.ts';
import type { GuidanceContext } from '#guidance/guidance-context.ts';
import { builtinGuidanceRules } from '#guidance/guidance-rules.ts';
import { termDayFacts } from '#guidance/term-day-facts.ts';
import type { AppServices } from '#services/services.ts';
import { useServices } from '#services/use-services.ts';
import { exampleSigns } from '#signs/engine/example-signs.ts';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { useValue } from '#ui/use-value.ts';
import { HomeDialState } from '../state/home-dial-state.ts';
import { GuidanceCard } from './guidance-card.tsx';
import { HomeContext } from './home-context.ts';

/**
 * Each entry becomes a field of `Values`, a starting value and a slider from 0 to `high`. A new
 * entry gets all three by itself, but has no effect on the guidance until contextOf reads it.
 */
const numbers = {
  hour: { label: 'Hour', value: 12, high: 23 },
  casts: { label: 'Cards today', value: 0, high: 5 },
  done: { label: 'Things done', value: 0, high: 3 },
  total: { label: 'Cards on the shelf', value: 3, high: 20 },
  away: { label: 'Days since the last card', value: 1, high: 60 },
  shown: { label: 'Invitations to a birth year so far', value: 0, high: 5 },
} as const;

/**
 * The same scheme as `numbers`, drawn as checkboxes.
 */
const switches = {
  enabled: { label: 'Hints', value: true },
  firstRun: { label: 'First start', value: false },
  birth: { label: 'Birth saved today', value: false },
  question: { label: 'Has asked a question', value: true },
  note: { label: 'Note written', value: false },
  photo: { label: 'Photo attached', value: false },
} as const;

type Values = Readonly<Record<keyof typeof numbers, number>> &
  Readonly<Record<keyof typeof switches, boolean>> & { readonly day: string };

/**
 * Reduces the specs to name and starting value, so `hour: { label, value: 12, high }` becomes
 * `hour: 12`. The exact key names are lost to the type checker on the way, hence the cast on
 * `firstValues`.
 */
const defaultsOf = <Kind,>(specs: Readonly<Record<string, { readonly value: Kind }>>) =>
  Object.fromEntries(Object.entries(specs).map(([name, { value }]) => [name, value]));

const firstValues = {
  day: '2026-03-20',
  ...defaultsOf<number>(numbers),
  ...defaultsOf<boolean>(switches),
} as Values;

function contextOf(values: Values, { platform, settings }: AppServices): GuidanceContext {
  const { zone } = platform;
  // The chosen day and hour, read as if they were UTC. The next line takes off the zone's offset
  // to get the real instant: with an offset of 480 minutes, 12:00 becomes 04:00 UTC, which is noon
  // on a clock eight hours ahead.
  const nowMs = Date.parse(`${values.day}T00:00Z`) + 3_600_000 * values.hour;
  const localMs = nowMs - 60_000 * zone.offsetMinutesAt(nowMs);
  // This clock runs in the home time zone from the settings, which can differ from the device's.
  // `minuteOfDay` may then differ from the hour on the slider; where they agree, hour 12 gives
  // 720.
  const clock = new ZoneClock(homeTimeZoneOf(settings, zone), zone);
  const { hour, minute } = clock.toLocal(localMs);
  const todayKey = dayKeyForSettings(settings, localMs, zone);
  // Stands for today's sign whatever the sliders say; the list of examples must not be empty.
  const sign = exampleSigns(zone)[0]!;
  const { done, note: hasNote, photo: hasPhoto, casts, total, away } = values;
  // Without a card today there is no `today` record, so the things done, the note and the photo
  // have no effect. With no cards on the shelf, the last date and the days since it are undefined
  // rather than 0, which would mean today.
  return {
    history: {
      today: casts > 0 ? { sign, done, total: 3, hasNote, hasPhoto } : undefined,
      castsToday: casts,
      totalSigns: total,
      hasSeveralDays: total > 1,
      hasQuestion: values.question,
      knowsSigns: total > 1,
      dailyDrawnToday: false,
      lastCastDate: total > 0 ? clock.localDate(localMs - msPerDay * away) : undefined,
      daysSinceLastCast: total > 0 ? away : undefined,
    },
    terms: termDayFacts(localMs, clock),
    enabled: values.enabled,
    minuteOfDay: 60 * hour + minute,
    firstRun: values.firstRun,
    methodChosenToday: undefined,
    dismissedToday: new Set(),
    r3DismissedRecently: false,
    shownToday: new Set(),
    shownThisRun: new Set(),
    natalPresent: values.birth,
    natalSavedDay: values.birth ? todayKey : undefined,
    nineStar: '一白水星',
    lifetimeStats: new Map([
      ['R14', { shown: values.shown, dismissed: 0, completed: false, reopenBonus: 0 }],
    ]),
    lastInviteGroupDay: undefined,
    rememberedPick: undefined,
    todayKey,
  };
}

/** What the card under the plate says for any day and history, and by which rule. */
function GuidancePage() {
  const services = useServices();
  // Made once in the state initializer, so the card keeps one home state while the controls move.
  // Opening a sign does nothing here.
  const [home] = useState(() => new HomeDialState({ services, openSignViewer: async () => {} }));
  const [values, setValues] = useState(firstValues);
  const context = contextOf(values, services);
  const choice = chooseGuidance(context, builtinGuidanceRules);
  // `context` and `choice` are new objects at each render. As dependencies they would run the
  // effect every time, and as a change to the home state can bring on another render, it might not
  // come to rest. Equal values give an equal string.
  const key = JSON.stringify(values);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the values say it all
  useLayoutEffect(() => {
    home.core.change({ guidance: { choice, context, todaySign: context.history.today?.sign } });
  }, [home, key]);
  // Called for the subscription alone: the page is drawn again when the home view changes.
  useValue(home.view);
  // A cleared date field gives an empty string, which the date handler below ignores, so contextOf
  // is not handed a day it can't parse.
  const change = (part: Partial<Values>) => setValues({ ...values, ...part });
  return (
    <main style={{ display: 'grid', gap: 8, padding: 12, color: 'var(--ink)' }}>
      <HomeContext value={home}>
        <GuidanceCard />
      </HomeContext>
      <output data-testid="guidance-rule">
        {[choice.rule, ...choice.modifiers].join('+')} · {choice.action} · {choice.method ?? '–'}
      </output>
      <label>
        Day{' '}
        <input
          type="date"
          value={values.day}
          onChange={({ target }) => target.value && change({ day: target.value })}
        />
      </label>
      {Object.entries(numbers).map(([name, { label, high }]) => (
        <label key={name}>
          {label}: {values[name as keyof typeof numbers]}{' '}
          <input
            type="range"
            min={0}
            max={high}
            value={values[name as keyof typeof numbers]}
            onChange={({ target }) => change({ [name]: target.valueAsNumber })}
          />
        </label>
      ))}
      {Object.entries(switches).map(([name, { label }]) => (
        <label key={name}>
          <input
            type="checkbox"
            checked={values[name as keyof typeof switches]}
            onChange={({ target }) => change({ [name]: target.checked })}
          />{' '}
          {label}
        </label>
      ))}
    </main>
  );
}

/**
 * `satisfies` checks the shape of the page without widening its type.
 */
export default {
  id: 'guidance',
  title: 'Hints of the home screen',
  Component: GuidancePage,
} satisfies CataloguePage;
