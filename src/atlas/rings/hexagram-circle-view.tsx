/*
 * Lets the user browse the hexagrams on a turning ring, with name, image and number of the chosen
 * one in the middle. RingView and its callbacks count places around the circle, whereas the page
 * counts hexagrams from 1 to 64, so this component translates at every crossing. The two orders
 * differ: hexagram 1 stands at place 63 and hexagram 2 at place 31. A tap on another hexagram only
 * turns to it, and a tap on the chosen one or in the middle opens it.
 */
import { useMemo } from 'react';
import { contentLanguageOf } from '#l10n/content-language.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { readsHan } from '#l10n/language-traits.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { languageOfText } from '#l10n/words/calendar-names.ts';
import { chineseNumeral } from '#l10n/words/chinese-numeral.ts';
import {
  hexagramShortTitle,
  localizedHexagramDisplayName,
  localizedHexagramImage,
} from '#signs/tables/hexagram-meanings.ts';
import { trigramNameFor } from '#signs/tables/hexagram-names.ts';
import { hexagramByNumber, localizedHexagramName } from '#signs/tables/hexagrams.ts';
import { trigramByName } from '#signs/tables/trigrams.ts';
import { useType } from '#ui/controls/use-type.ts';
import { SwitchingContent } from '#ui/motion/switching-content.tsx';
import { hexagramAtPlace, placeOfHexagram } from './hexagram-circle.ts';
import {
  type HexagramCircle,
  HexagramCirclePainter,
  type HexagramMeeting,
} from './hexagram-circle-painter.ts';
import { InCircle } from './in-circle.tsx';
import { hexagramPlaces, placeAtPoint } from './ring-places.ts';
import texts from './ring-texts.module.css';
import { type RingSettings, RingView } from './ring-view.tsx';
import { useHighlightFade } from './use-highlight-fade.ts';

export interface HexagramCircleViewProps extends RingSettings {
  /** The hexagram that the page wants at the top, 1 to 64. */
  readonly hexagram: number;
  /** Turns to it by itself when it opens. */
  readonly opensTurning?: boolean;
  /**
   * Goes to the painter as it is; the texts of this view don't use it.
   */
  readonly met?: ReadonlyMap<number, HexagramMeeting> | undefined;
  readonly birthHexagram?: number | undefined;
  /** All others turn pale. */
  readonly highlighted?: ReadonlySet<number> | undefined;
  /**
   * Gets a hexagram's number, not its place, as do the two callbacks below.
   */
  readonly onHexagram: (hexagram: number) => void;
  /** The user wants to read about a hexagram. */
  readonly onOpen: (hexagram: number) => void;
  readonly onInteraction?: (active: boolean, hexagram: number) => void;
}

/** Taps further in are meant for the name. */
const middleRadius = 68;

const ordinalOf = (text: Text, number: number): string =>
  text('hexagramOrdinalLabel', { numeralText: chineseNumeral(number), number });

/** "No. 11"; with its name for those who can't read the character above. */
function numberOf(text: Text, number: number): string {
  // False for readers of Han, who get the number alone.
  const name =
    !readsHan(languageOfText(text)) && hexagramShortTitle(text, hexagramByNumber(number));
  return joinTexts(text, [name, ordinalOf(text, number)]);
}

/** Its picture in words; readers of Chinese names also get the trigrams that it is made of. */
function imageOf(text: Text, number: number): string {
  const language = contentLanguageOf(languageOfText(text));
  const hexagram = hexagramByNumber(number);
  const image = localizedHexagramImage(text, hexagram);
  // The trigrams are added only where the hexagram has no display name in this language.
  if (localizedHexagramDisplayName(text, hexagram)) return image;
  const nameOf = (trigram: string) => trigramNameFor(language, trigramByName(trigram));
  return text('nameThenTrigrams', {
    name: image,
    lower: nameOf(hexagram.lowerTrigram),
    upper: nameOf(hexagram.upperTrigram),
  });
}

/**
 * For screen readers: the name in the language of the text, or the table's name where there is
 * none, and then the number.
 */
function spokenName(text: Text, number: number): string {
  const language = contentLanguageOf(languageOfText(text));
  const hexagram = hexagramByNumber(number);
  const name = localizedHexagramDisplayName(text, hexagram);
  return `${name ?? localizedHexagramName(language, hexagram)}, ${ordinalOf(text, number)}`;
}

/** The 64 hexagrams in their circle, to browse by turning. */
export function HexagramCircleView(props: HexagramCircleViewProps) {
  const { hexagram, met, birthHexagram, side } = props;
  // All props are spread into RingView first, and its own onInteraction is set after them. Without
  // that the page's callback would be handed places in place of hexagram numbers.
  const { onHexagram, onOpen, onInteraction } = props;
  const text = useText();
  const type = useType();
  const highlight = useHighlightFade(props.highlighted);
  // Stays the same array between renders for as long as the highlight does.
  const moving = useMemo(() => [highlight.motion], [highlight]);

  // The fade is looked up at each call, so frames can follow it without a render; the other values
  // are those of the last render.
  const shown = (place: number): HexagramCircle => ({
    hexagram: hexagramAtPlace(place),
    met,
    birthHexagram,
    highlight: highlight.fade,
  });
  // Empty for every number while no birth hexagram is given, so callers can append it without a
  // check.
  const ownSuffix = (number: number) =>
    number === birthHexagram ? text('atlasNatalHexagramSuffix') : '';
  return (
    <RingView
      {...props}
      places={hexagramPlaces}
      place={placeOfHexagram(hexagram)}
      Painter={HexagramCirclePainter}
      shown={shown}
      moving={moving}
      label={text('allHexagramsTitle')}
      spoken={(place) => {
        // The ring speaks of a place, and the texts need the number of the hexagram there.
        const number = hexagramAtPlace(place);
        return `${spokenName(text, number)}${ownSuffix(number)}`;
      }}
      onChoice={(place) => onHexagram(hexagramAtPlace(place))}
      onInteraction={(active, place) => onInteraction?.(active, hexagramAtPlace(place))}
      onEnter={(place) => onOpen(hexagramAtPlace(place))}
      onTap={(point, { ring, choice }) => {
        // In the middle a tap counts as one on the chosen hexagram, whatever direction it lies in.
        // A distance of exactly 68 already belongs to the ring.
        const isMiddle = Math.hypot(point.x, point.y) < middleRadius;
        const place = isMiddle ? choice.place : placeAtPoint(hexagramPlaces, point, ring.angle);
        // A tap that meets no hexagram gives undefined, which equals no chosen place and fails the
        // next test too, so nothing happens. Place 0 passes that test, as it has to.
        if (place === choice.place) onOpen(hexagramAtPlace(place));
        else if (place !== undefined) choice.pick(place);
      }}
      middle={(place, identity) => {
        // Follows the place that the ring passes in and not the hexagram prop, so the texts change
        // while the user is still turning.
        const number = hexagramAtPlace(place);
        const name = localizedHexagramName(
          contentLanguageOf(type.language),
          hexagramByNumber(number),
        );
        // Circle and name grow with the side of the ring: at 386 the name is 40 high, at 193 it is
        // 20. The smaller lines keep their sizes.
        return (
          <InCircle radius={side * 0.225}>
            <div
              lang="zh"
              className={texts.name}
              style={{ ...type.serif((side * 40) / 386, { height: 1.1 }), letterSpacing: '0.14em' }}
            >
              <SwitchingContent identity={identity} alignment="center center">
                {name}
              </SwitchingContent>
            </div>
            <span className={texts.status} style={type.serif(13, { em: 1.8 / 13 })}>
              {imageOf(text, number)}
            </span>
            <span className={texts.number} style={type.plain(11, { em: 1.5 / 11 })}>
              {numberOf(text, number)}
              <span className={texts.own}>{ownSuffix(number)}</span>
            </span>
          </InCircle>
        );
      }}
    />
  );
}
