/*
 * Builds the picture of a hexagram from stacked layers, trigram rows, six lines and two signs, and
 * lets a tap part it into its trigrams. One split object from useSplit ties this together: the tap
 * toggles it, the drawn lines read their growth from it, and a flight of lines arriving from
 * elsewhere moves it ahead. Sizes are given in the units of the composite and multiplied by the
 * unit, so the picture scales as a whole with its width.
 */
import { type CSSProperties, useRef } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { hexagramLines } from '#signs/tables/hexagram-lines.ts';
import {
  hexagramCharacterOrTitle,
  localizedHexagramImage,
} from '#signs/tables/hexagram-meanings.ts';
import { hexagramByNumber } from '#signs/tables/hexagrams.ts';
import { type TrigramEntry, trigramByName } from '#signs/tables/trigrams.ts';
import { trigramImage } from '#signs/words/trigram-texts.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { HexagramLinesGlyph } from '#ui/icons/hexagram-lines-glyph.tsx';
import { useReducedMotion } from '#ui/motion/reduced-motion.ts';
import { useListenable } from '#ui/use-value.ts';
import { CompositeLayerPicture } from '../figures/figures.tsx';
import { RelationJoin, TrigramRow } from '../figures/marks.tsx';
import {
  type CompositeLayer,
  compositeLayers,
  compositeSize,
} from '../figures/scenes/hexagram-composite.ts';
import styles from './hexagram-composite.module.css';
import { LinesFlight } from './lines-flight.tsx';
import { grownLines, linesLengthMs } from './split-pose.ts';
import { type SplitPicture, useSplit } from './use-split.ts';

/** How far each layer moves when the picture parts, against the others. */
const ways: Readonly<Record<CompositeLayer, number>> = {
  upperFar: -0.55,
  lowerFar: 0.55,
  relation: 0,
  upperMain: -1,
  lowerMain: 1,
  upperLight: -1.2,
  lowerLight: 1.2,
};

/**
 * The width is in pixels and sets the scale of the whole picture; no text size goes into it.
 */
interface HexagramCompositeProps {
  readonly number: number;
  readonly width: number;
}

/** The picture of a hexagram: it parts into its two trigrams, by itself once and by every tap. */
export function HexagramComposite({ number, width }: HexagramCompositeProps) {
  const text = useText();
  // Must sit on the outermost element, because useSplit receives it before anything is rendered
  // and can use it only after mounting.
  const root = useRef<HTMLDivElement>(null);
  // The box where flying lines land. LinesFlight measures it and hides it during the flight, so it
  // wraps the drawn lines and nothing else.
  const lines = useRef<HTMLDivElement>(null);
  const split = useSplit(root);
  const hexagram = hexagramByNumber(number);
  const upper = trigramByName(hexagram.upperTrigram);
  const lower = trigramByName(hexagram.lowerTrigram);
  // Pixels per unit of the composite. The style sheet gets the same number as --unit, so the parts
  // placed there and the parts placed in code agree.
  const unit = width / compositeSize.width;
  // The layers, rows and signs are split into many elements, so this one sentence names the whole
  // picture for screen readers; it goes on the button, or on the plain image when motion is
  // reduced.
  const words = text('hexagramTrigramsLine', {
    hexagramName: hexagramCharacterOrTitle(text, hexagram),
    upper: trigramImage(text, upper),
    lower: trigramImage(text, lower),
    meaning: localizedHexagramImage(text, hexagram),
  });
  // Each layer carries its share of the movement as --way. The upper trigram's layers have
  // negative values and the lower one's positive, and the main layers get a larger share than the
  // far ones, 1 against 0.55, which gives the parting its depth. With reduced motion the top
  // element is an image without a tap, so a tap cannot part the picture.
  return (
    <div
      ref={root}
      className={styles.composite}
      style={{ '--unit': `${unit}px`, inlineSize: width } as CSSProperties}
    >
      <div className={styles.layers}>
        {compositeLayers.map((layer) => (
          <div
            key={layer}
            className={styles.layer}
            data-layer={layer}
            style={{ '--way': ways[layer] } as CSSProperties}
          >
            <CompositeLayerPicture {...{ number, width, layer }} />
          </div>
        ))}
      </div>
      <div className={styles.divider} />
      <div className={styles.upper} aria-hidden="true">
        <TrigramRow trigram={upper} />
      </div>
      <div className={styles.lower} aria-hidden="true">
        <TrigramRow trigram={lower} />
      </div>
      <div ref={lines} className={styles.lines}>
        <DrawnLines {...{ number, unit, split }} />
      </div>
      <div className={styles.marks} aria-hidden="true">
        <RelationJoin />
        <Sign trigram={upper} middle={49.5} unit={unit} />
        <Sign trigram={lower} middle={85.5} unit={unit} />
      </div>
      <LinesFlight
        {...{ number, lines: hexagramLines(number), target: lines }}
        onStart={() => split.lines.jumpTo(linesLengthMs)}
      />
      {useReducedMotion() ? (
        // It stays as it is.
        <div role="img" className={styles.button} aria-label={words} data-testid="hex-composite" />
      ) : (
        <Pressable
          className={styles.button}
          press={false}
          aria-label={words}
          testId="hex-composite"
          onTap={() => split.toggle()}
        />
      )}
    </div>
  );
}

/**
 * The middle is the height of the sign's centre line in units of the composite, not in pixels.
 */
interface SignProps {
  readonly trigram: TrigramEntry;
  readonly middle: number;
  readonly unit: number;
}

/** Part of the picture, so it doesn't follow the text size. */
function Sign({ trigram, middle, unit }: SignProps) {
  const type = useType();
  // Only the font family is taken from the type settings; the size they would give is dropped for
  // one that follows the unit.
  const { fontFamily } = type.serif(10);
  // The box starts 7 units above the middle: 42.5 for the upper sign and 78.5 for the lower. At a
  // unit of 0.8 the upper one stands 34 pixels from the top in letters of 8 pixels.
  const place = { left: 348 * unit, top: (middle - 7) * unit, fontSize: 10 * unit };
  return (
    <span className={styles.sign} style={{ fontFamily, ...place }}>
      {trigram.symbol}
    </span>
  );
}

interface DrawnLinesProps {
  readonly number: number;
  readonly unit: number;
  readonly split: SplitPicture;
}

/**
 * Listening happens in this small component, so a step in the growth of the lines asks for a new
 * glyph and not for a new render of the whole composite.
 */
function DrawnLines({ number, unit, split: { lines } }: DrawnLinesProps) {
  useListenable(lines);
  // Thickness to height is 3 to 63, the same 1 to 21 that the flying copy uses, so the bars don't
  // change their weight when the copy gives way to these.
  return (
    <HexagramLinesGlyph
      lines={hexagramLines(number)}
      width={26 * unit}
      height={63 * unit}
      thickness={3 * unit}
      grown={grownLines(lines.value)}
    />
  );
}
