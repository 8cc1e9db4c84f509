/*
 * Lays out the reading page of one hexagram: the picture, the heading, the commentary, the six
 * lines, the relatives, today's part and the signs in which it was met. The number leads to the
 * entry in the tables and, through the day, to what is the user's own. Opening a relative is left
 * to the caller by way of onOpen, so the same page works as a route and inside a volume. Lines
 * named on opening are lit for a moment and then let go.
 */
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { contentLanguageOf } from '#l10n/content-language.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { useText } from '#l10n/use-text.tsx';
import { chineseNumeral } from '#l10n/words/chinese-numeral.ts';
import { leaveForAtlas } from '#services/atlas.ts';
import type { HexagramArgs } from '#services/atlas-args.ts';
import {
  hexagramOverviewText,
  hexagramShortTitle,
  localizedHexagramDisplayName,
  localizedHexagramGloss,
  localizedHexagramImage,
} from '#signs/tables/hexagram-meanings.ts';
import { trigramNameFor } from '#signs/tables/hexagram-names.ts';
import {
  type HexagramEntry,
  hexagramByNumber,
  localizedHexagramName,
} from '#signs/tables/hexagrams.ts';
import { trigramByName } from '#signs/tables/trigrams.ts';
import { fromToText } from '#signs/words/sign-texts.ts';
import { useType } from '#ui/controls/use-type.ts';
import { useAfterRouteSettled } from '#ui/motion/activity.tsx';
import { FadeSlideIn } from '#ui/motion/fade-slide-in.tsx';
import { EntryFrame } from '../entry/entry-frame.tsx';
import { EntryHeading } from '../entry/entry-heading.tsx';
import { KeptSigns, signsById } from '../entry/kept-signs.tsx';
import { hexagramKnowledge, KnowledgeChips } from '../entry/knowledge-chips.tsx';
import { Prose, Section } from '../entry/section.tsx';
import { useContentOpened } from '../entry/use-content-opened.ts';
import { useDay } from '../use-day.ts';
import { HexagramComposite } from './hexagram-composite.tsx';
import { LineRows } from './line-rows.tsx';
import { HexagramRelationsView } from './relations-view.tsx';
import { TodaySection } from './today-section.tsx';

/**
 * Takes the arguments of the route as they are, so a caller can spread them into the page.
 */
interface HexagramPageProps extends HexagramArgs {
  readonly onOpen: (number: number) => void;
  /** Inside a volume, which adds what follows. */
  readonly isEmbedded?: boolean;
  /**
   * Handed on to EntryFrame untouched, together with isEmbedded.
   */
  readonly tail?: ReactNode;
}

/** All there is to read about a hexagram. */
export function HexagramPage(props: HexagramPageProps) {
  const { number, section, fromAtlas, onOpen, isEmbedded, tail } = props;
  const text = useText();
  const day = useDay();
  const hexagram = hexagramByNumber(number);
  // A passing state and not the prop itself: it empties after a while, though the prop stays the
  // same.
  const lit = useLitLines(props.litLines);
  useContentOpened('hexagram', String(number));
  // A hexagram without a tally gives undefined here instead of a list, and signsById is left to
  // deal with it.
  const met = signsById(day, day.tallies.hexagrams.get(number)?.signIds);
  // The picture, the line rows and the relatives are keyed by number. When another hexagram opens
  // in place, they mount afresh, so an unfolded row or a parted picture doesn't carry over to the
  // next one.
  return (
    <EntryFrame
      title={hexagram.name}
      figure={(width) => <HexagramComposite key={number} {...{ number, width }} />}
      onAtlas={() => leaveForAtlas({ fromAtlas }, { volume: 'hexagrams', hexagram: number })}
      atlasTestId="hex-detail-atlas"
      {...{ section, isEmbedded, tail }}
    >
      <FadeSlideIn>
        <HexagramHeading hexagram={hexagram} isOwn={day.natalHexagram === number} />
      </FadeSlideIn>
      <Section title={text('hexagramCommentaryTitle')}>
        <Prose>{hexagramOverviewText(text, hexagram)}</Prose>
      </Section>
      <Section title={text('sixLines')} name="yao" testId="hex-detail-yao">
        <LineRows key={number} {...{ hexagram, lit }} />
      </Section>
      <Section title={text('hexagramRelatedTitle')} name="relations" testId="hex-detail-relations">
        <HexagramRelationsView key={number} {...{ number, onOpen }} />
      </Section>
      <TodaySection {...{ hexagram, day }} />
      <KnowledgeChips links={hexagramKnowledge} testId="hex-detail-kb" />
      <KeptSigns
        title={text('hexagramEncountersTitle')}
        signs={met}
        day={day}
        detail={(sign) => fromToText(text, sign)}
        moreLabel={(count) => text('hexagramEncountersMore', { count })}
        name="met"
        testId="hex-detail-met"
      />
    </EntryFrame>
  );
}

/**
 * Counted from the moment the page has settled, not from its first render.
 */
const litMs = 2000;

/** Opened from the lines of a sign, the page shows for a moment which of them moved. */
function useLitLines(lines: readonly number[] = []): readonly number[] {
  // The argument counts on the first render alone. That is also why the default, a new empty array
  // on each call, causes no further renders.
  const [lit, setLit] = useState(lines);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  // The clock starts after the page has come in; started earlier, part of the two seconds would
  // pass while the page is still moving.
  useAfterRouteSettled(() => {
    timer.current = setTimeout(() => setLit([]), litMs);
  });
  // A page closed before the time is up takes its timer with it. If the route never settled, the
  // timer is undefined, and clearTimeout ignores that.
  useEffect(() => () => clearTimeout(timer.current), []);
  return lit;
}

/**
 * The page decides isOwn by comparing the number with the natal hexagram of the day, so the
 * heading needs no access to the day.
 */
interface HexagramHeadingProps {
  readonly hexagram: HexagramEntry;
  readonly isOwn: boolean;
}

function HexagramHeading({ hexagram, isOwn }: HexagramHeadingProps) {
  const text = useText();
  const { language } = useType();
  const { number } = hexagram;
  const displayName = localizedHexagramDisplayName(text, hexagram);
  const image = localizedHexagramImage(text, hexagram);
  // The entry holds the trigrams by name, so each is looked up first and then named in the content
  // language.
  const trigramName = (name: string) =>
    trigramNameFor(contentLanguageOf(language), trigramByName(name));
  // With a display name, the line under the title joins it to the image. If it is empty, the image
  // takes the place of the name and the two trigrams follow, so the line doesn't begin with a gap.
  const line = displayName
    ? joinTexts(text, [displayName, image])
    : text('nameThenTrigrams', {
        name: image,
        lower: trigramName(hexagram.lowerTrigram),
        upper: trigramName(hexagram.upperTrigram),
      });
  // The heading has a written name and a separate spoken one. The note appears for the user's own
  // natal hexagram and is otherwise left undefined.
  return (
    <EntryHeading
      above={text('hexagramOrdinalLabel', { numeralText: chineseNumeral(number), number })}
      name={localizedHexagramName(contentLanguageOf(language), hexagram)}
      spokenName={hexagramShortTitle(text, hexagram)}
      isChinese
      below={line}
      note={isOwn ? text('atlasYourNatalHexagram') : undefined}
      motto={<ChineseNames>{localizedHexagramGloss(text, hexagram)}</ChineseNames>}
    />
  );
}
