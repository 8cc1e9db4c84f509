/**
 * Writes the time zones from the compiled files of Debian's tzdata: every name, with the changes of
 * its clocks and the rule that goes on after the last one. Install its newest version, and run this
 * with `npx tsx tools/calendar/write-time-zones.ts`.
 */
import { readFileSync, statSync, writeFileSync } from 'node:fs';
import { floorMod } from '../../src/base/numbers.ts';
import {
  type ClockChange,
  type ClockRule,
  type ClockType,
  clockChangesIn,
  parseClockRule,
} from '../../src/calendar/clock-rule.ts';

const folder = '/usr/share/zoneinfo/';
const source = readFileSync(`${folder}tzdata.zi`, 'latin1').split('\n');

interface History {
  readonly first: ClockType;
  readonly changes: readonly ClockChange[];
  readonly ruleText: string;
  readonly rule: ClockRule | undefined;
}

/** The layout of these files is RFC 9636; the second half holds the times of 64 bits. */
function readHistory(name: string): History {
  const file = readFileSync(folder + name);
  const countsAt = (header: number) =>
    Array.from({ length: 6 }, (_, i) => file.readUInt32BE(header + 20 + 4 * i));
  const bodyLength = ([ut, standard, leaps, changes, types, letters]: number[], width: number) =>
    changes! * (width + 1) + types! * 6 + letters! + leaps! * (width + 4) + standard! + ut!;

  const header = 44 + bodyLength(countsAt(0), 4);
  const counts = countsAt(header);
  const [, , , changeCount, typeCount] = counts as [number, number, number, number, number];
  const times = header + 44;
  const order = times + 8 * changeCount;
  const types = order + changeCount;
  const names = types + 6 * typeCount;

  const typeAt = (index: number): ClockType => {
    const at = types + 6 * index;
    const nameAt = names + file[at + 5]!;
    return {
      offsetSeconds: file.readInt32BE(at),
      isSummer: file[at + 4] === 1,
      abbreviation: file.toString('latin1', nameAt, file.indexOf(0, nameAt)),
    };
  };
  const changes = Array.from({ length: changeCount }, (_, i) => ({
    atSeconds: Number(file.readBigInt64BE(times + 8 * i)),
    type: typeAt(file[order + i]!),
  }));
  const ruleText = file.toString('latin1', times + bodyLength(counts, 8)).trim();
  return { first: typeAt(0), changes, ruleText, rule: parseClockRule(ruleText) };
}

/** Mean local time is left out: the first clock that a zone agreed on holds from the beginning. */
function withoutLocalMeanTime(history: History): History {
  const [next, ...changes] = history.changes;
  if (history.first.abbreviation !== 'LMT' || next === undefined) return history;
  return { ...history, first: next.type, changes };
}

/**
 * Where the source takes summer as the standard time and writes the winter as a summer time that
 * goes back. Double-hours need the standard time to be that of the winter.
 */
const reversedSummers = [
  { zones: ['Europe/Dublin', 'Eire'], from: '1971-10-31', until: '9999-01-01' },
  { zones: ['Africa/Casablanca', 'Africa/El_Aaiun'], from: '2018-10-28', until: '2026-09-20' },
  { zones: ['Africa/Windhoek'], from: '1994-03-20', until: '2017-09-03' },
  { zones: ['Europe/Prague', 'Europe/Bratislava'], from: '1946-12-01', until: '1947-02-23' },
];

function withSummerInSummer(name: string, history: History): History {
  const span = reversedSummers.find(({ zones }) => zones.includes(name));
  const swapped = history.changes.map(({ atSeconds, type }) => {
    const isReversed =
      span !== undefined &&
      atSeconds >= Date.parse(span.from) / 1000 &&
      atSeconds < Date.parse(span.until) / 1000;
    return { atSeconds, type: isReversed ? { ...type, isSummer: !type.isSummer } : type };
  });
  swapped.forEach(({ type }, i) => {
    const around = [swapped[i - 1]?.type, swapped[i + 1]?.type];
    const isReversed = (other: ClockType | undefined) =>
      other !== undefined && !other.isSummer && other.offsetSeconds > type.offsetSeconds;
    if (type.isSummer && around.every(isReversed)) {
      throw new Error(`${name} has a winter that is written as summer time`);
    }
  });
  return { ...history, changes: swapped };
}

/** The changes of the last years follow from the rule. */
function withoutRuledChanges(history: History): History {
  const { changes, rule } = history;
  if (rule === undefined) return history;
  const ruled = Array.from({ length: 90 }, (_, i) => clockChangesIn(1960 + i, rule)).flat();
  const follows = (count: number) => {
    const after = changes[count - 1]?.atSeconds ?? Number.NEGATIVE_INFINITY;
    const expected = ruled.filter(({ atSeconds }) => atSeconds > after);
    return changes
      .slice(count)
      .every((change, i) => JSON.stringify(change) === JSON.stringify(expected[i]));
  };
  let count = changes.length;
  while (count > 0 && follows(count - 1)) count--;
  return { ...history, changes: changes.slice(0, count) };
}

/** As text: the clocks it uses, then for each change the clock's number and the time since. */
function textOf({ first, changes, rule, ruleText }: History): string {
  const types: string[] = [];
  const numberOf = ({ offsetSeconds, isSummer, abbreviation }: ClockType) => {
    const text = `${abbreviation}${isSummer ? '*' : ' '}${offsetSeconds}`;
    if (!types.includes(text)) types.push(text);
    return types.indexOf(text).toString(36);
  };
  numberOf(first);
  let last = 0;
  const steps = changes.map(({ atSeconds, type }) => {
    const minutes = Math.floor((atSeconds - last) / 60);
    const seconds = floorMod(atSeconds - last, 60);
    last = atSeconds;
    return numberOf(type) + minutes.toString(36) + (seconds === 0 ? '' : `:${seconds}`);
  });
  return [types.join(), steps.join(' '), rule ? ruleText : ''].join('|');
}

const namesByHistory = new Map<string, string[]>();
for (const line of source) {
  const [kind, first = '', second = ''] = line.split(' ');
  if (kind !== 'Z' && kind !== 'L') continue;
  const name = kind === 'Z' ? first : second;
  const history = withSummerInSummer(name, withoutLocalMeanTime(readHistory(name)));
  const text = textOf(withoutRuledChanges(history));
  namesByHistory.set(text, [...(namesByHistory.get(text) ?? []), name]);
}

const lines = [...namesByHistory].map(([text, names]) => `${names.join(' ')}|${text}`).sort();
writeFileSync(
  new URL('../../src/calendar/time-zones.data.ts', import.meta.url),
  `// Written by tools/calendar/write-time-zones.ts from tzdata ${source[0]!.split(' ').at(-1)}

/** What comes later is only foreseen. */
export const writtenMs = ${statSync(`${folder}tzdata.zi`).mtimeMs};

/** Names, clocks, changes and closing rule of each zone; time-zones.ts reads them. */
export default \`
${lines.join('\n')}
\`;
`,
);
console.log(lines.length, 'histories');

/** Names that only stand for others are left out here, or people would find their zone twice. */
const inUse = readFileSync(`${folder}zone.tab`, 'utf8')
  .split('\n')
  .filter((line) => line !== '' && !line.startsWith('#'))
  .map((line) => line.split('\t')[2]!)
  .sort();
writeFileSync(
  new URL('../../src/place/zones/zones-in-use.data.ts', import.meta.url),
  `// Written by tools/calendar/write-time-zones.ts from zone.tab of tzdata

/** The zones that clocks of some country keep, each by its present name. */
export default \`
${inUse.join('\n')}
\`;
`,
);
