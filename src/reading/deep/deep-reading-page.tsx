/*
 * Lays out the full reading of one sign as a column of paper sections, from header and overview
 * through the lines to related readings. The sign and its scope's readings are handed down, and
 * each section draws what it needs from them. The trend appears only when its texts are there and
 * yield a summary, and the title over the lines doubles as the way into the atlas.
 */
import type { ValueNotifier } from '#base/notifier.ts';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { joinTexts } from '#l10n/join-texts.ts';
import { useText } from '#l10n/use-text.tsx';
import { useTextSet } from '#l10n/use-text-set.ts';
import { departLines } from '#services/lines-flight.ts';
import type { SignReading } from '#signs/engine/casting-methods.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import {
  hexagramCharacterOrReading,
  hexagramOverviewText,
  hexagramShortTitle,
} from '#signs/tables/hexagram-meanings.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import { Facts } from '#ui/text/facts.tsx';
import { PaperLayer } from '../paper/paper-layer.tsx';
import { AtlasOpener } from './atlas-opener.tsx';
import { LineLadder } from './line-ladder.tsx';
import { MovingLines } from './moving-lines.tsx';
import { ReadingText, Section } from './paper-section.tsx';
import { ReadingHeader } from './reading-header.tsx';
import { RelatedReadings } from './related-readings.tsx';
import { TimeAndPlace } from './time-and-place.tsx';
import { TodayActions } from './today-actions.tsx';
import { trendSummary } from './trend.ts';
import { YouSection } from './you-section.tsx';

export interface DeepReadingPageProps {
  readonly sign: SignResult;
  /**
   * Shared by the actions for today and the related readings, so both work on the same scope.
   */
  readonly readings: ScopeReadings;
  /** The line that is to light up. */
  readonly pulse: ValueNotifier<number | undefined>;
  /**
   * Opening a related sign is left to the caller; this page only passes the chosen sign on.
   */
  readonly onOpenRelated: (sign: SignResult) => void;
}

/** Everything that can be said of one sign, from its name to what is to be done today. */
export function DeepReadingPage({ sign, readings, pulse, onOpenRelated }: DeepReadingPageProps) {
  const text = useText();
  const { reading } = sign;
  return (
    <>
      <ReadingHeader sign={sign} />
      <PaperLayer kind="block">
        <ReadingText>{hexagramOverviewText(text, reading.primary)}</ReadingText>
      </PaperLayer>
      <Trend reading={reading} />
      <Section title={<LinesTitle reading={reading} />}>
        <LineLadder reading={reading} pulse={pulse} />
      </Section>
      <MovingLines reading={reading} />
      <TimeAndPlace sign={sign} />
      <YouSection sign={sign} />
      <TodayActions sign={sign} readings={readings} />
      <RelatedReadings sign={sign} readings={readings} onOpen={onOpenRelated} />
    </>
  );
}

/** Leads to the lines of the hexagram, where those that move light up. */
function LinesTitle({ reading }: { readonly reading: SignReading }) {
  // The line drawings are collected from the whole document when the title is tapped. AtlasOpener
  // runs onLeave before it opens the route, so they are still on the page at that moment.
  const text = useText();
  // The moving lines go along as litLines, so the atlas page knows which ones to light.
  const { primary, movingLines } = reading;
  return (
    <AtlasOpener
      route="atlasHexagram"
      args={{ number: primary.number, section: 'yao', litLines: movingLines }}
      label={text('cardOpenSixLines', { hexagram: hexagramShortTitle(text, primary) })}
      testId="deep-yao-title"
      onLeave={() =>
        departLines(primary.number, [...document.querySelectorAll('[data-paper-line] svg')])
      }
    >
      {text('sixLines')}
    </AtlasOpener>
  );
}

/** No line ends within a name in Chinese characters. */
const inOnePiece = (name: string): string =>
  name.replace(/(?<=\p{Script=Han})(?=\p{Script=Han})/gu, '\u2060');

/**
 * Renders nothing while the text set is missing or when the reading gives no summary, so the
 * sections below move down once it appears.
 */
function Trend({ reading }: { readonly reading: SignReading }) {
  const text = useText();
  const texts = useTextSet('trend');
  // Each hexagram name is bound with word joiners before it enters the summary: three Han
  // characters in a row get two joiners, a single one gets none. Names without such neighbours
  // pass unchanged.
  const trend =
    texts &&
    trendSummary(texts, reading, (hexagram) =>
      inOnePiece(hexagramCharacterOrReading(text, hexagram)),
    );
  if (!trend) return null;
  return (
    <Section title={<Facts>{joinTexts(text, [trend.title, trend.verdict])}</Facts>}>
      <ReadingText>
        <ChineseNames>{trend.body}</ChineseNames>
      </ReadingText>
    </Section>
  );
}
