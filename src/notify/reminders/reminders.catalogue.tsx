/*
 * Shows a page on which reminders can be planned for a chosen time, zone and kind of browser, and
 * then watched as the clock is put forward. The choices build a played device and the services
 * that keepPlan works with; opening the device hands it the planning call, which it repeats when
 * something is due. Preferences live apart from the device and outlast it, while its casts and
 * shown notices go with it. The device changes in place and tells React through its notifier.
 */
import { useEffect, useMemo, useReducer, useState } from 'react';
import type { ManifestNotice } from '#backend/manifest/notices.ts';
import { msPerDay, readingOn } from '#calendar/clock-reading.ts';
import { addDays, type GregorianDate, gregorianDateText } from '#calendar/gregorian.ts';
import { ZoneClock } from '#calendar/zone-clock.ts';
import { useText } from '#l10n/use-text.tsx';
import { memorySettings } from '#place/stand-ins.ts';
import { useServices } from '#services/use-services.ts';
import type { ShownCast } from '#store/readings/shown-casts.ts';
import { SampleButton, Samples } from '#ui/catalogue/sample.tsx';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { useListenable } from '#ui/use-value.ts';
import { keepPlan, type PlanServices } from './keep-plan.ts';
import { type NoticeWay, noDevice, noticeWays, PlayedDevice } from './played-device.ts';
import {
  dailyMinutesIn,
  isReminderOn,
  markNotifyOptedIn,
  type ReminderSwitch,
  reminderSwitches,
  setDailyReminderMinutes,
  turnReminder,
} from './reminder-prefs.ts';

const zones = ['Asia/Shanghai', 'Europe/Berlin', 'America/New_York', 'Pacific/Auckland'];
const hourMs = 3_600_000;
const switches = Object.keys(reminderSwitches) as ReminderSwitch[];

/**
 * Counted from the day in the start field, not from the running clock: a start on 2026-03-16 gives
 * an event from 2026-03-18 to 2026-03-28.
 */
const eventAfter = (today: GregorianDate): ManifestNotice => ({
  id: 'spring-walk',
  kind: 'event',
  from: gregorianDateText(addDays(today, 2)),
  to: gregorianDateText(addDays(today, 12)),
  title: 'Spring walk',
  body: 'Twelve days of going out.',
  important: false,
});

/** Plans reminders for any time and place, and plays a phone of each kind that then shows them. */
function RemindersPage() {
  // Wall-clock time in the chosen zone, so another zone keeps the reading and moves the instant.
  const [start, setStart] = useState('2026-03-16T09:00');
  const [zoneId, setZone] = useState(zones[0]!);
  const [way, setWay] = useState<NoticeWay>('keeps time');
  const [hasEvent, setEvent] = useState(false);
  // Made once by the initializer, so the switches keep their positions when another device is
  // built.
  const [settings] = useState(() => memorySettings());
  const { locale } = useServices().platform;
  const text = useText();
  // Preferences are no React state; after a change this makes the page read them again.
  const [, redraw] = useReducer((count: number) => count + 1, 0);

  // Another start, zone, browser or event makes a new device, with nothing shown or planned and no
  // casts. The planning call is made along with it, so the two belong together.
  const { device, casts, planAnew } = useMemo(() => {
    // Splitting at all that is not a digit turns "2026-03-16T09:00" into 2026, 3, 16, 9 and 0. The
    // month counts from 1.
    const [year = 0, month = 0, day = 0, hour, minute] = start.split(/\D/).map(Number);
    const nowMs = new ZoneClock(zoneId, noDevice).fromLocal(
      readingOn({ year, month, day }, hour, minute),
    );
    const device = new PlayedDevice({ way, zoneId, nowMs });
    const casts: ShownCast[] = [];
    // Spreading the device copies its own fields, such as clock, lifecycle and notifications, but
    // not getters of the class; hence zone is given by name. It is read once, which is enough as
    // this page builds a new device for another zone.
    const services: PlanServices = {
      platform: { ...device, zone: device.zone, locale },
      settings,
      readings: { current: { ownCasts: casts } },
      inbox: { post: async () => {} },
      touchpoints: { manifest: { notices: hasEvent ? [eventAfter({ year, month, day })] : [] } },
    };
    return { device, casts, planAnew: () => keepPlan(services) };
  }, [start, zoneId, way, hasEvent, settings, locale]);
  // The device keeps its identity while its clock and lists change, so the page would stand still
  // without listening.
  useListenable(device.changes);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another language has other texts
  useEffect(() => {
    // Opting in comes first because opening plans at once, and without it nothing is planned.
    void markNotifyOptedIn(settings.preferences).then(() => device.open(planAnew));
  }, [device, planAnew, settings, text]);

  const [isRunning, setRunning] = useState(false);
  useEffect(() => {
    if (!isRunning) return;
    // An hour passes every half second, so a day takes twelve seconds. A new device ends this
    // timer and starts one of its own.
    const timer = setInterval(() => void device.run(hourMs), 500);
    return () => clearInterval(timer);
  }, [isRunning, device]);

  // The preference has to be stored before the planning reads it, and the page is drawn again
  // last.
  const change = async (changing: Promise<unknown>) => {
    await changing;
    await planAnew();
    redraw();
  };
  const cast = () => {
    // The services hold this same array, so it is changed in place; a new array would not reach
    // the planning. The newest cast goes to the front, and the instant is the one field it has.
    casts.unshift({ instantMs: device.clock.now() } as ShownCast);
    void planAnew();
  };
  const { preferences } = settings;
  return (
    <main>
      <Samples title="When and where">
        <input
          type="datetime-local"
          aria-label="Time"
          value={start}
          onChange={({ target }) => target.value && setStart(target.value)}
        />
        <Choice name="Zone" options={zones} value={zoneId} onChoose={setZone} />
        <Choice name="Browser" options={noticeWays} value={way} onChoose={setWay} />
      </Samples>
      <Samples title="What for">
        {switches.map((name) => (
          <label key={name}>
            <input
              type="checkbox"
              checked={isReminderOn(preferences, name)}
              onChange={({ target }) =>
                void change(turnReminder(preferences, name, target.checked))
              }
            />
            {name}
          </label>
        ))}
        <label>
          <input
            type="checkbox"
            checked={hasEvent}
            onChange={({ target }) => setEvent(target.checked)}
          />
          An event in two days
        </label>
        <label>
          Minute of the day{' '}
          <input
            type="number"
            value={dailyMinutesIn(preferences)}
            onChange={({ target }) =>
              void change(setDailyReminderMinutes(preferences, target.valueAsNumber || 0))
            }
          />
        </label>
      </Samples>
      <Samples
        title={`It is ${device.clockText}, and the app is ${device.isOpen ? 'open' : 'closed'}`}
      >
        <SampleButton onTap={() => void device.run(hourMs)}>An hour later</SampleButton>
        <SampleButton onTap={() => void device.run(msPerDay)}>A day later</SampleButton>
        <SampleButton onTap={() => setRunning(!isRunning)}>
          {isRunning ? 'Stop the clock' : 'Let it run'}
        </SampleButton>
        <SampleButton onTap={() => (device.isOpen ? device.close() : void device.open(planAnew))}>
          {device.isOpen ? 'Close the app' : 'Open the app'}
        </SampleButton>
        <SampleButton onTap={cast}>Cast</SampleButton>
      </Samples>
      <Samples title="Shown">
        <ol data-testid="reminders-shown">
          {device.shown.map(({ id, shownAt, title, body }) => (
            <li key={id}>{`${shownAt} ${title}: ${body}`}</li>
          ))}
        </ol>
      </Samples>
      <Samples title="Planned">
        <ol data-testid="reminders-planned">
          {device.planned.map(({ id, when, title, body }) => (
            <li key={id}>{`${when} ${title}: ${body}`}</li>
          ))}
        </ol>
      </Samples>
    </main>
  );
}

/**
 * Option keeps the literal types of the list, so that choosing a browser passes a NoticeWay and
 * not just any string. The options serve as React keys too, and must differ from each other.
 */
interface ChoiceProps<Option extends string> {
  readonly name: string;
  readonly options: readonly Option[];
  readonly value: Option;
  readonly onChoose: (option: Option) => void;
}

/**
 * Looks the choice up by its index, because the value of the DOM element is a plain string and
 * would lose the type.
 */
function Choice<Option extends string>({ name, options, value, onChoose }: ChoiceProps<Option>) {
  return (
    <label>
      {name}{' '}
      <select value={value} onChange={({ target }) => onChoose(options[target.selectedIndex]!)}>
        {options.map((option) => (
          <option key={option}>{option}</option>
        ))}
      </select>
    </label>
  );
}

export default {
  id: 'reminders',
  title: 'Reminders',
  Component: RemindersPage,
} satisfies CataloguePage;
