import { useState } from 'react';
import { readingAt } from '#calendar/clock-reading.ts';
import { dayNumberOf, type GregorianDate, isSameDate } from '#calendar/gregorian.ts';
import { latestCastFirst } from '#days/sign-time.ts';
import { useIsTabChosen } from '#services/tab-page.tsx';
import { useByClock } from '#services/use-by-clock.ts';
import { useServices } from '#services/use-services.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import { useListenable } from '#ui/use-value.ts';

/** The shelf as it was last seen. */
export interface KeptSigns {
  readonly readings: ScopeReadings;
  /** As the store has them. */
  readonly stored: readonly SignResult[];
  /** The latest cast first. */
  readonly signs: readonly SignResult[];
  /** Of the device, wherever the signs were cast. */
  readonly today: GregorianDate;
  /** Another one means that notes, marks or actions may have changed. */
  readonly revision: number;
  /** Rises when signs have come or gone. */
  readonly arrangement: number;
  /** Came since the shelf was seen before. */
  readonly fresh: ReadonlySet<string>;
}

const nothingFresh: ReadonlySet<string> = new Set();

const areSame = (a: readonly SignResult[], b: readonly SignResult[]): boolean =>
  a === b || (a.length === b.length && a.every((sign, place) => sign === b[place]));

interface Now extends Pick<KeptSigns, 'readings' | 'today' | 'revision'> {
  readonly busy: ReadonlySet<string>;
}

function bringUpToDate(before: KeptSigns | undefined, { busy, ...now }: Now): KeptSigns {
  const { readings, today, revision } = now;
  const stored = readings.shelfSignsOrSamples;
  if (before?.readings === readings && areSame(before.stored, stored)) {
    const isSameDay = isSameDate(before.today, today);
    if (isSameDay && before.revision === revision) return before;
    return { ...before, revision, today: isSameDay ? before.today : today };
  }
  const loaded = { ...now, stored, signs: latestCastFirst(stored) };
  if (before?.readings !== readings) return { ...loaded, arrangement: 0, fresh: nothingFresh };
  const known = new Set(before.signs.map(({ id }) => id));
  const fresh = stored.map(({ id }) => id).filter((id) => !known.has(id) && !busy.has(id));
  return { ...loaded, arrangement: before.arrangement + 1, fresh: new Set(fresh) };
}

/** What stands on the shelf, followed while people look at it; what came meanwhile is then fresh. */
export function useKeptSigns(): KeptSigns {
  const { readings, platform } = useServices();
  const isChosen = useIsTabChosen();
  useListenable(readings.changes);
  useByClock((nowMs) => dayNumberOf(todayAt(nowMs)));
  const [kept, setKept] = useState(() => readNow(undefined));
  if (!isChosen) return kept;
  const current = readNow(kept);
  if (current !== kept) setKept(current);
  return current;

  function todayAt(nowMs: number): GregorianDate {
    return readingAt(nowMs, platform.zone.offsetMinutesAt(nowMs));
  }

  function readNow(before: KeptSigns | undefined): KeptSigns {
    return bringUpToDate(before, {
      readings: readings.current,
      today: todayAt(platform.clock.now()),
      revision: readings.repository.store.revision.value,
      busy: readings.busySignIds.value,
    });
  }
}
