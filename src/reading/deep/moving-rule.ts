import type { Text } from '#l10n/text.ts';
import type { SignReading } from '#signs/engine/casting-methods.ts';

/** Which of a sign's lines count. */
export interface MovingRule {
  /** The rule in a sentence; none for a single line, which speaks for itself. */
  readonly note?: string;
  /** The line that counts, of those that move. */
  readonly mainLine?: number;
  /** The line that counts of the changed hexagram, since it rests. */
  readonly quietLine?: number;
}

const allLines = [1, 2, 3, 4, 5, 6];

function noteForAllSix(text: Text, hexagram: number): string {
  if (hexagram === 1) return text('movingRuleAllSixQian');
  return text(hexagram === 2 ? 'movingRuleAllSixKun' : 'movingRuleAllSix');
}

export function movingRuleFor(
  text: Text,
  { movingLines, primary }: Pick<SignReading, 'movingLines' | 'primary'>,
): MovingRule {
  const quietLine = allLines.find((line) => !movingLines.includes(line));
  switch (movingLines.length) {
    case 2: {
      const mainLine = Math.max(...movingLines);
      return { mainLine, note: text('movingRuleTwo', { line: mainLine }) };
    }
    case 3:
      return { note: text('movingRuleThree') };
    case 4: {
      const lowerQuietLine = text('lineNumberSuffix', { line: quietLine! });
      return { quietLine: quietLine!, note: text('movingRuleFour', { lowerQuietLine }) };
    }
    case 5:
      return { quietLine: quietLine!, note: text('movingRuleFive', { line: quietLine! }) };
    case 6:
      return { note: noteForAllSix(text, primary.number) };
    default:
      return {};
  }
}
