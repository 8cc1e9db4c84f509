/*
 * Lets the user browse the solar terms on a turning ring, with the chosen term's name and date in
 * the middle. RingView does the turning and choosing; this component gives it the painter, the
 * data for each frame and the texts. Places on the ring are the term numbers themselves, so they
 * go to the callbacks as they are. A tap on a term both chooses and opens it.
 */
import { useMemo } from 'react';
import type { Listenable } from '#base/notifier.ts';
import { localDateOfTerm, type SolarTermTime, solarTerms } from '#calendar/solar-terms.ts';
import { readsHan } from '#l10n/language-traits.ts';
import { hanTermName, solarTermNameOf } from '#l10n/names/solar-terms.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { chineseNumeral } from '#l10n/words/chinese-numeral.ts';
import { useType } from '#ui/controls/use-type.ts';
import { type EclipticRing, EclipticRingPainter, type SunOnRing } from './ecliptic-ring-painter.ts';
import { InCircle } from './in-circle.tsx';
import { placeAtPoint, termPlaces } from './ring-places.ts';
import texts from './ring-texts.module.css';
import { type RingSettings, RingView } from './ring-view.tsx';
import { useHighlightFade } from './use-highlight-fade.ts';

export interface EclipticRingViewProps extends RingSettings {
  /** The term that the page wants at the top; terms count from 立春, 0. */
  readonly term: number;
  /** The one that runs today, and for how many days it has, the first one being 1. */
  readonly currentTerm: SolarTermTime;
  readonly dayOfTerm: number;
  /** When the terms begin, in their order. */
  readonly terms: readonly SolarTermTime[];
  /** Read again whenever something has moved. */
  readonly sun: () => SunOnRing;
  /**
   * Joined with the highlight's own motion before it goes to the ring.
   */
  readonly moving?: readonly Listenable[];
  /** All others turn pale. */
  readonly highlighted?: ReadonlySet<number> | undefined;
  readonly onTerm: (term: number) => void;
  /** The user wants to read about a term. */
  readonly onOpen: (term: number) => void;
  readonly onInteraction?: (active: boolean, term: number) => void;
}

type TermDates = Pick<EclipticRingViewProps, 'currentTerm' | 'dayOfTerm' | 'terms'>;

/** "Day 6", or when the term begins or began. */
function statusOf(text: Text, term: number, { currentTerm, dayOfTerm, terms }: TermDates): string {
  // The term has to be an index into the list of terms.
  const { startMs } = terms[term]!;
  // Compares moments and not term numbers, so a term of the same name from another year gets a
  // date and not the day count.
  if (startMs === currentTerm.startMs)
    return text('atlasTermDayNumber', { dayText: chineseNumeral(dayOfTerm), day: dayOfTerm });
  const { month, day } = localDateOfTerm(terms[term]!);
  // Of the terms that aren't running, those that start earlier than the current one "began", and
  // the others "begin".
  const isOver = startMs < currentTerm.startMs;
  return text(isOver ? 'atlasTermBeganOn' : 'atlasTermBeginsOn', {
    monthKey: `m${month}`,
    month,
    day,
  });
}

/** The 24 solar terms, to browse by turning. */
export function EclipticRingView(props: EclipticRingViewProps) {
  const { term, sun, moving: movingSun } = props;
  const text = useText();
  const type = useType();
  const highlight = useHighlightFade(props.highlighted);
  // Keeps the same array from one render to the next until one of its sources is replaced.
  const moving = useMemo(() => [highlight.motion, ...(movingSun ?? [])], [highlight, movingSun]);
  const { side, onTerm, onOpen } = props;

  // Asks for the Sun and the fade at each call, so a frame gets their state of that moment and
  // needs no new render.
  const shown = (chosen: number): EclipticRing => ({
    ...sun(),
    term: chosen,
    highlight: highlight.fade,
  });
  return (
    <RingView
      {...props}
      places={termPlaces}
      place={term}
      Painter={EclipticRingPainter}
      shown={shown}
      moving={moving}
      label={text('allSolarTermsTitle')}
      spoken={(place) =>
        `${solarTermNameOf(text, solarTerms[place]!.name)}, ${statusOf(text, place, props)}`
      }
      onChoice={onTerm}
      onEnter={onOpen}
      onTap={(point, { ring, choice }) => {
        // A tap that meets no term gives undefined and opens the one already chosen. The test is
        // against undefined because 0 is a valid place. The pick has to come first, since
        // choice.place is read after it.
        const place = placeAtPoint(termPlaces, point, ring.angle);
        if (place !== undefined) choice.pick(place);
        onOpen(choice.place);
      }}
      middle={(place) => (
        <InCircle radius={side * 0.2}>
          <span
            lang="zh"
            className={texts.name}
            style={{ ...type.serif((side * 40) / 386, { height: 1.1 }), letterSpacing: '0.14em' }}
          >
            {hanTermName(type.language, solarTerms[place]!.name)}
          </span>
          {!readsHan(type.language) && (
            <span className={texts.status} style={type.serif(15)}>
              {solarTermNameOf(text, solarTerms[place]!.name)}
            </span>
          )}
          <span className={texts.status} style={type.serif(13, { em: 1.8 / 13 })}>
            {statusOf(text, place, props)}
          </span>
        </InCircle>
      )}
    />
  );
}
