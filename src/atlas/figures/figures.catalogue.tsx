/*
 * Lays out the atlas's figures and marks on one catalogue page, with sliders for those that
 * change. LargeHexagram and Year keep the sliders' values in their own state and derive all they
 * show from them, so moving one slider leaves the other sections alone. The remaining sections go
 * through the tables of trigrams, terms and hexagrams and show an example of each entry.
 * FigureSpeed stands at the end and measures only when its button is pressed.
 */
import { type ReactNode, useState } from 'react';
import { msPerDay, readingAt } from '#calendar/clock-reading.ts';
import { gregorianDateText } from '#calendar/gregorian.ts';
import { julianDayOf } from '#calendar/julian-day.ts';
import { solarLongitudeDeg } from '#calendar/solar-longitude.ts';
import { solarTerms } from '#calendar/solar-terms.ts';
import { hexagramLines } from '#signs/tables/hexagram-lines.ts';
import { hexagramByNumber, hexagrams } from '#signs/tables/hexagrams.ts';
import { trigrams } from '#signs/tables/trigrams.ts';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { useType } from '#ui/controls/use-type.ts';
import { HexagramLinesGlyph } from '#ui/icons/hexagram-lines-glyph.tsx';
import { LineBar } from '#ui/icons/line-bar.tsx';
import { useSize } from '#ui/layout/use-size.ts';
import { FigureSpeed } from './figure-speed.tsx';
import styles from './figures.catalogue.module.css';
import {
  CentreFigure,
  CompositeLayerPicture,
  HexagramArt,
  HexagramArtThumb,
  RingBackdrop,
  TermMotifFigure,
  TrigramFigure,
} from './figures.tsx';
import { GlyphDot, ProgressTrack, RelationJoin, TrigramRow } from './marks.tsx';
import { type CompositeLayer, compositeLayers } from './scenes/hexagram-composite.ts';
import { DeclinationStrip } from './strip/declination-strip-view.tsx';

interface SectionProps {
  readonly title: string;
  readonly children: ReactNode;
}

/**
 * The title also makes the test id, so "Year" is found as figures-year and a new title changes
 * what a test has to look for.
 */
function Section({ title, children }: SectionProps) {
  const type = useType();
  return (
    <section data-testid={`figures-${title.toLowerCase()}`}>
      <h2 style={type.display(20)}>{title}</h2>
      <div className={styles.rows}>{children}</div>
    </section>
  );
}

/**
 * Sets a name below a figure; FigurePicture is hidden from assistive technology, so this caption
 * is what names it there.
 */
function Shown({ name, children }: { readonly name: string; readonly children: ReactNode }) {
  const type = useType();
  return (
    <figure>
      {children}
      <figcaption style={type.plain(11)}>{name}</figcaption>
    </figure>
  );
}

interface SliderProps {
  readonly label: string;
  readonly value: number;
  readonly max: number;
  readonly onChange: (value: number) => void;
}

/**
 * The range begins at 0, the input's default. A max of 1 or less moves in steps of 0.01, for
 * shares, and a larger one in whole steps, for days and numbers.
 */
function Slider({ label, value, max, onChange }: SliderProps) {
  return (
    <label className={styles.slider}>
      {label}
      <input
        type="range"
        max={max}
        step={max <= 1 ? 0.01 : 1}
        value={value}
        onChange={(event) => onChange(event.target.valueAsNumber)}
      />
    </label>
  );
}

/**
 * Noon in UTC, so that adding whole days stays at noon whatever the time zone or summer time of
 * the device.
 */
const newYearMs = Date.UTC(2026, 0, 1, 12);
/**
 * Counted from 0 for the first of January: 151 days lead to the first of June, and 20 more to the
 * 21st.
 */
const midsummer = 171;

/**
 * One slider value, the day, leads to an instant, then to the sun's longitude, and from there to
 * the term and the progress within it. Day 364 is the last of this year of 365 days.
 */
function Year() {
  // The strip needs a width in numbers, so it is left out until the element around it has been
  // measured.
  const [ref, size] = useSize<HTMLDivElement>();
  const [day, setDay] = useState(midsummer);
  const instantMs = newYearMs + day * msPerDay;
  const sunLongitude = solarLongitudeDeg(julianDayOf(instantMs));
  // Terms are 15 degrees wide and the first begins at 315, which the added 45 turns into 0. A
  // longitude of 90 gives 135 / 15 = 9, and one of 314 gives 359 / 15, rounded down to 23, the
  // last index. The same sum modulo 15 gives the progress: at 100 degrees 10 of 15 have passed.
  const termIndex = Math.floor(((sunLongitude + 45) % 360) / 15);
  return (
    <Section title="Year">
      <div ref={ref} className={styles.wide}>
        {size && <DeclinationStrip width={size.width} {...{ sunLongitude, termIndex }} />}
        <ProgressTrack progress={((sunLongitude + 45) % 15) / 15} />
      </div>
      <Slider
        label={`${gregorianDateText(readingAt(instantMs, 0))} ${solarTerms[termIndex]!.name}`}
        {...{ value: day, max: 364, onChange: setDay }}
      />
    </Section>
  );
}

/** How the layers of a large hexagram move when it parts, in units of its picture. */
const ways: Partial<Record<CompositeLayer, number>> = {
  upperFar: -12.1,
  lowerFar: 12.1,
  upperMain: -22,
  lowerMain: 22,
  upperLight: -26.4,
  lowerLight: 26.4,
};

/**
 * Stacks the composite's layers as separate pictures and moves them with styles alone, so dragging
 * the distance draws no canvas anew. Another number does, since it changes the drawing function of
 * each layer.
 */
function LargeHexagram() {
  const [number, setNumber] = useState(11);
  const [distance, setDistance] = useState(0);
  // One value from 0 to 1 grows the lines one after another, each within a sixth of it. At 0.25 it
  // stands for 1.5 lines: the first is whole, the second half grown and the rest are still at 0.
  const [grown, setGrown] = useState(1);
  const lines = hexagramLines(number);
  // At a distance of 0.5 upperMain moves by -11px and the relation layer is half faded. A layer
  // without an entry in ways stays where it is.
  const layer = (name: CompositeLayer) => ({
    translate: `0 ${distance * (ways[name] ?? 0)}px`,
    opacity: name === 'relation' ? Math.max(0, 1 - distance) : 1,
  });
  // The number's slider runs from 0 to 63 for hexagrams 1 to 64, hence the one taken off its value
  // and added again on change.
  return (
    <Section title="Layers">
      <div className={styles.layers}>
        {compositeLayers.map((name) => (
          <div key={name} style={layer(name)}>
            <CompositeLayerPicture {...{ number, layer: name }} width={328} />
          </div>
        ))}
        <div className={styles.lines}>
          <HexagramLinesGlyph
            {...{ lines, width: 26, height: 63, thickness: 3, marked: [2] }}
            grown={lines.map((_, line) => Math.min(1, Math.max(0, 6 * grown - line)))}
          />
        </div>
        <div style={{ '--joined': grown, color: 'var(--accent)' } as React.CSSProperties}>
          <RelationJoin />
        </div>
      </div>
      <Slider
        label={`${number} ${hexagramByNumber(number).name}`}
        {...{ value: number - 1, max: 63, onChange: (place) => setNumber(place + 1) }}
      />
      <Slider label="Distance" {...{ value: distance, max: 1, onChange: setDistance }} />
      <Slider label="Lines" {...{ value: grown, max: 1, onChange: setGrown }} />
    </Section>
  );
}

function Marks() {
  // These glyphs stand in a line of text and grow with it, unlike the one in LargeHexagram, which
  // doesn't ask for that.
  const glyph = { width: 22, height: 18, thickness: 2, growsWithText: true };
  const type = useType();
  return (
    <Section title="Marks">
      {trigrams.map((trigram) => (
        <TrigramRow key={trigram.key} trigram={trigram} />
      ))}
      {[3, 11, 12, 63].map((number) => (
        <span key={number} className={styles.named} style={type.plain(14)}>
          <HexagramLinesGlyph {...glyph} lines={hexagramLines(number)} marked={[1]} />
          {hexagramByNumber(number).name}
          <GlyphDot />
        </span>
      ))}
      {[true, false].map((isYang) => (
        <LineBar key={`${isYang}`} isYang={isYang} width={32} thickness={4} />
      ))}
    </Section>
  );
}

/**
 * Shows every hexagram twice, small and large, which stays affordable because FigurePicture makes
 * a canvas only for what is near the view.
 */
function FiguresPage() {
  const type = useType();
  return (
    <main className={styles.page} style={type.plain(14)}>
      <h1 className={styles.title} style={type.display(26)}>
        Figures
      </h1>
      <Section title="Trigrams">
        {(['upper', 'lower', 'double'] as const).map((placement) =>
          trigrams.map(({ key, name }) => (
            <Shown key={key + placement} name={`${name} ${placement}`}>
              <TrigramFigure trigram={key} placement={placement} width={280} height={112} />
            </Shown>
          )),
        )}
        <Shown name="中">
          <CentreFigure width={112} height={112} />
        </Shown>
      </Section>
      <LargeHexagram />
      <Year />
      <Marks />
      <Section title="Terms">
        {solarTerms.map(({ name }, termIndex) => (
          <Shown key={name} name={name}>
            <div className={styles.motif}>
              <RingBackdrop radius={72} />
              <TermMotifFigure {...{ termIndex }} side={120} />
            </div>
          </Shown>
        ))}
      </Section>
      <Section title="Small">
        {hexagrams.map(({ number, name }) => (
          <Shown key={number} name={`${number} ${name}`}>
            <HexagramArtThumb number={number} width={64} />
          </Shown>
        ))}
      </Section>
      <Section title="Large">
        {hexagrams.map(({ number, name }) => (
          <Shown key={number} name={`${number} ${name}`}>
            <HexagramArt number={number} width={240} detail="full" />
          </Shown>
        ))}
      </Section>
      <FigureSpeed />
    </main>
  );
}

/**
 * The speed bench opens /catalogue/figures, so this id and that path have to agree.
 */
export default {
  id: 'figures',
  title: 'Atlas figures',
  Component: FiguresPage,
} satisfies CataloguePage;
