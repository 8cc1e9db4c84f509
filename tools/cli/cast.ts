/*
 * Runs the sign engine from the command line: computes the sign of a JSON request, or prints the
 * hexagrams, the example signs or a natal token. `answer` picks the task by the first argument and
 * returns the whole output as one text, which is printed only once it is complete. Requests pass
 * through `SignEngine.fromJson` and `compute` before `signText` lays them out. Whatever throws on
 * the way is put into words by `failure`.
 */
import { readFileSync } from 'node:fs';
import { ArgumentError } from '../../src/base/argument-error.ts';
import { formatHourMinute } from '../../src/calendar/clock-reading.ts';
import { gregorianDateText } from '../../src/calendar/gregorian.ts';
import { browserZone } from '../../src/platform/device-zone.ts';
import { exampleSigns } from '../../src/signs/engine/example-signs.ts';
import { deriveNatalToken } from '../../src/signs/engine/natal-token.ts';
import { SignEngine } from '../../src/signs/engine/sign-engine.ts';
import { SignEngineError } from '../../src/signs/engine/sign-engine-error.ts';
import type { SignResult } from '../../src/signs/engine/sign-result.ts';
import { hexagramKey, hexagramLines } from '../../src/signs/tables/hexagram-lines.ts';
import { hexagrams } from '../../src/signs/tables/hexagrams.ts';

const usage = `npm run cast -- [FILE]             the sign of a request, by default from standard input
npm run cast -- hexagrams          the 64 hexagrams
npm run cast -- examples           the example signs of the shelf
npm run cast -- token SEED KEY     the natal token of a seed id and a birth moment`;

/** The last line is the request: fed in again, it gives the same sign. */
function signText(sign: SignResult): string {
  const { calendar, content, facing } = sign;
  const { yearPair, monthPair, dayPair, hourPair } = calendar.pillars;
  const { monthLabel, dayLabel } = calendar.lunarDate;
  const pillars = [yearPair, monthPair, dayPair, hourPair].map(({ name }) => name).join(' ');
  const time = `${gregorianDateText(calendar.civil)} ${formatHourMinute(calendar.civil)}`;
  // The line on facing appears only if the sign has one. `JSON.stringify` without indentation
  // keeps the request on a single line, so it can be cut off the end of the output and passed on.
  return [
    `${content.transition}  ${sign.id}`,
    `${content.title} (${content.sceneName})`,
    `${content.image}: ${content.theme}`,
    `${time}  ${monthLabel}${dayLabel}  ${pillars}  ${calendar.solarTerm.current}  ${calendar.moonPhase}`,
    ...(facing ? [`facing ${facing.degrees}: ${facing.shan} ${facing.bafang}`] : []),
    ...content.actions.map(({ id, text }) => `${id}  ${text}`),
    `kept out ${content.gapTotal}: ${content.gaps.map((gap) => `${gap.condition} ${gap.count}`).join(', ')}`,
    `${content.nayin}  ${content.nayinHint}`,
    content.evening,
    `key ${sign.inputKey}`,
    JSON.stringify(SignEngine.toJson(sign.input)),
  ].join('\n');
}

function hexagramTable(): string {
  // Two spaces part the columns. The second is the key made from the hexagram's lines, which are
  // looked up by its number.
  return hexagrams
    .map(({ number, name, japaneseName, traditionalName, image, gloss }) =>
      [
        number,
        hexagramKey(hexagramLines(number)),
        ...[name, japaneseName, traditionalName, image, gloss],
      ].join('  '),
    )
    .join('\n');
}

function answer(args: readonly string[]): string {
  const [command, seedId, natalKey] = args;
  // The fixed words are compared before anything is read, so a file called `hexagrams` has to be
  // given as `./hexagrams`.
  if (command === 'help' || command === '--help') return usage;
  if (command === 'hexagrams') return hexagramTable();
  if (command === 'examples') return exampleSigns(browserZone).map(signText).join('\n\n');
  if (command === 'token') return deriveNatalToken(seedId ?? '', natalKey ?? '');
  // `readFileSync` takes a path or a file descriptor. With no argument it reads standard input to
  // its end, and so waits until that is closed.
  const request = JSON.parse(readFileSync(command ?? process.stdin.fd, 'utf8'));
  return signText(SignEngine.compute(SignEngine.fromJson(request, browserZone)));
}

function failure(error: unknown): string {
  // The code goes in front, so that a failure of the engine can be told by its first word.
  if (error instanceof SignEngineError) return `${error.code} ${error.message}`;
  if (error instanceof ArgumentError && error.argument) {
    // Written as JSON, the value shows its type: the text `"12"` keeps its quotes, the number 12
    // has none.
    return `${error.message} (${error.argument}: ${JSON.stringify(error.value)})`;
  }
  // Anything can be thrown in JavaScript, so a value that isn't an `Error` is turned into text.
  return error instanceof Error ? error.message : String(error);
}

try {
  console.log(answer(process.argv.slice(2)));
} catch (error) {
  // A file that can't be read or isn't valid JSON ends here too. The message goes to standard
  // error, which keeps it out of output that is piped on.
  console.error(failure(error));
  process.exitCode = 1;
}
