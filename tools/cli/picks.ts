/*
 * Casts signs for one or more days in a row and prints what each day gets: its actions, the ease,
 * the evening question and the gaps in the selection. The packs are written first, then read and
 * parsed once for all days. Each day gets its own zone offset and request, and its finished sign
 * joins the list from which later days take their history. The lines are printed together at the
 * end, so a day that fails leaves no half-finished list.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { attachDailyActions } from '../../src/almanac/picks/attach-daily-actions.ts';
import { describeGap } from '../../src/almanac/picks/select-daily-actions.ts';
import { parseActionLibrary } from '../../src/backend/packs/action-library.ts';
import { parseQuestionLibrary } from '../../src/backend/packs/question-library.ts';
import { ArgumentError } from '../../src/base/argument-error.ts';
import { instantOfReading, msPerDay } from '../../src/calendar/clock-reading.ts';
import { gregorianDateText } from '../../src/calendar/gregorian.ts';
import { parseInstantText } from '../../src/calendar/instant-text.ts';
import { ensureTimeZoneDatabase } from '../../src/calendar/time-zones.ts';
import { resolveZoneOffset } from '../../src/calendar/zone-clock.ts';
import { browserZone } from '../../src/platform/device-zone.ts';
import { castingRequest } from '../../src/signs/engine/casting-request.ts';
import type { SignResult } from '../../src/signs/engine/sign-result.ts';
import { recentActionHistory } from '../../src/store/readings/sign-history.ts';
import { writePacks } from '../packs/write-packs.ts';

const usage = `npm run picks -- [INSTANT] [options]     the day's actions and question for a cast
  --zone Asia/Shanghai   the user's time zone
  --scene daily          daily travel family work chat study create review
  --language zh-Hans     zh-Hans zh-Hant en ja
  --seed UUID            the user's seed id
  --days 1               casts on so many days in a row, each knowing those before`;

/**
 * A scene that has no row here is cast without conditions.
 */
const needsOf: Readonly<Record<string, readonly string[]>> = {
  travel: ['outdoor'],
  family: ['child', 'companion'],
};

function options(args: readonly string[]): Readonly<Record<string, string>> {
  // Whatever follows an option is taken as its value, and an option at the very end gets an empty
  // one. Given twice, the later one wins.
  const given = args.flatMap((arg, place) =>
    arg.startsWith('--') ? [[arg.slice(2), args[place + 1] ?? '']] : [],
  );
  return {
    zone: 'Asia/Shanghai',
    scene: 'daily',
    language: 'zh-Hans',
    seed: '00000000-0000-4000-8000-000000000000',
    days: '1',
    ...Object.fromEntries(given),
  };
}

function instantOfText(text: string): number {
  // A text without an offset is read with offset 0, not with that of `--zone`.
  const { reading, offsetMinutes = 0 } = parseInstantText(text);
  return instantOfReading(reading, offsetMinutes);
}

/**
 * The zh-Hans file is read whatever `--language` says: the language is picked later, from the
 * texts of each card.
 */
const packaged = (path: string): string =>
  readFileSync(join(import.meta.dirname, '../../assets/packs', path, 'zh-Hans.json'), 'utf8');

function run(args: readonly string[]): string {
  if (args.includes('--help')) return usage;
  // The instant may stand anywhere, but not right behind an option, where it would be that
  // option's value. The default kind of seed doesn't match either, as eight digits come before its
  // first hyphen.
  const instantText = args.find(
    (arg, place) => /^\d{4}-/.test(arg) && !args[place - 1]?.startsWith('--'),
  );
  const firstMs = instantText ? instantOfText(instantText) : Date.now();
  const { zone, scene, language, seed, days } = options(args) as Record<string, string>;
  const packs = {
    library: parseActionLibrary(packaged('actions/v2')),
    eveningLibrary: parseQuestionLibrary(packaged('questions/v1')),
  };
  const cast: SignResult[] = [];
  const lines: string[] = [];
  for (let day = 0; day < Number(days); day += 1) {
    const instantMs = firstMs + day * msPerDay;
    // Looked up for each day anew, so that a clock change within the run is seen.
    const offset = resolveZoneOffset(zone!, instantMs, browserZone);
    if (!offset) throw new ArgumentError(`no time zone is called ${zone}`);
    const request = castingRequest({
      instantMs,
      tzOffsetMinutes: offset.offsetMinutes,
      tzLabel: zone!,
      scene: scene!,
      conditions: needsOf[scene!] ?? [],
    });
    const gaps: string[] = [];
    const sign = attachDailyActions(request, seed!, packs, {
      displayLanguage: language!,
      textLanguage: language!,
      history: recentActionHistory(cast, instantMs),
      reportGaps: (selection) => gaps.push(...selection.gaps.map(describeGap)),
    });
    // Added only after its own actions are chosen: the history given to a day holds the days
    // before it, never the day itself.
    cast.push(sign);
    const { actionIds, actionTexts, easeId, eveningQuestionId } = sign.input;
    // If the question isn't in the library or lacks the language, the sign's own evening text is
    // printed below.
    const question = packs.eveningLibrary?.questionsById.get(eveningQuestionId ?? '');
    lines.push(
      `${gregorianDateText(sign.calendar.civil)}  ${sign.content.transition}  ${sign.calendar.solarTerm.current}`,
      ...actionIds.map((id, place) => `  ${id}  ${actionTexts[place]}`),
      `  ${easeId}  ${packs.library?.cardsById.get(easeId ?? '')?.text[language!]}`,
      `  ${eveningQuestionId}  ${question?.text[language!] ?? sign.content.evening}`,
      ...gaps.map((gap) => `  ${gap}`),
    );
  }
  return lines.join('\n');
}

try {
  await ensureTimeZoneDatabase();
  // Has to come before `run`, which reads the packs from their folder.
  writePacks();
  console.log(run(process.argv.slice(2)));
} catch (error) {
  // A wrong argument gets one line and exit code 1; any other error keeps its stack trace.
  if (!(error instanceof ArgumentError)) throw error;
  console.error(error.message);
  process.exitCode = 1;
}
