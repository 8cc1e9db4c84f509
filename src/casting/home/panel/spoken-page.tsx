import { useSyncExternalStore } from 'react';
import { joinTexts } from '#l10n/join-texts.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { linePlaceName } from '#signs/words/line-title.ts';
import { SpokenStatus } from '#ui/text/spoken-status.tsx';
import { numbersActiveSlot, numbersSlotLabel } from '../inputs/numbers-typing.ts';
import { castModeOf, isMethodPageOpen } from '../state/home-view.ts';
import { useHome, useHomeView } from './home-context.ts';
import { coinsProgressLine } from './method-page.tsx';
import { openPageText } from './page-texts.ts';

/** Says which page has opened further down, and what a key or a toss has brought onto it. */
export function SpokenPage() {
  const text = useText();
  const view = useHomeView();
  const { coins } = useHome();
  // The newest line counts once its coins are down.
  const landed = useSyncExternalStore(
    (listener) => coins.castFrame.listen(listener),
    () => coins.landedLineCount,
  );
  const { castInput } = view;
  const entry = {
    numbers: () =>
      castInput.numbers.some((number) => number !== undefined)
        ? numbersSlotLabel(text, castInput, numbersActiveSlot(castInput))
        : undefined,
    coins: () => coinLineText(text, castInput.coins.slice(0, landed)),
  }[castModeOf(view).key as string];
  return (
    <>
      <SpokenStatus>{openPageText(text, view)}</SpokenStatus>
      <SpokenStatus>{isMethodPageOpen(view) ? entry?.() : undefined}</SpokenStatus>
    </>
  );
}

/** The last line that the coins have given; with the sixth, the hexagram too. */
function coinLineText(text: Text, lines: readonly number[]): string | undefined {
  const place = lines.length - 1;
  const line = lines[place];
  if (line === undefined) return undefined;
  const thrown = text('coinLineThrown', {
    lineName: linePlaceName(text, place + 1),
    line: String(line),
  });
  return joinTexts(text, [thrown, place === 5 && coinsProgressLine(text, lines)]);
}
