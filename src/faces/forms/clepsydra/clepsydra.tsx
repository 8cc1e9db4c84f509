/*
 * Draws a water clock in two layers with captions beside it. The vessel is painted once for each
 * reading, and the drips run on a canvas of their own above it, which exists only while the face
 * may move. Both layers and the captions get the same reading and palette, worked out from the
 * frame. The exported form pairs this face with the words that are spoken for it.
 */
import { useMemo } from 'react';
import { readingAt } from '#calendar/clock-reading.ts';
import { branches } from '#calendar/sexagenary.ts';
import { joinSpokenParts } from '#l10n/join-spoken-parts.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { directionOf } from '#l10n/locales.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import type { DeskFrame } from '#services/desk-frame.ts';
import { cssColor } from '#ui/color/color.ts';
import { useType } from '#ui/controls/use-type.ts';
import { Painted } from '#ui/icons/painted.tsx';
import type { Pen } from '#ui/text/text-layout.ts';
import { DesignBox, design } from '../../desk/design-box.tsx';
import type { DeskForm, FaceProps } from '../../desk/desk-form.ts';
import { clockTextOf, doubleHourTextOf } from '../../desk/face-texts.ts';
import { MovingCanvas } from '../../desk/moving-canvas.tsx';
import { ShrunkText } from '../../desk/shrunk-text.tsx';
import { useMayMove } from '../../desk/use-leaving.ts';
import styles from './clepsydra.module.css';
import { type ClepsydraPalette, clepsydraPaletteFor } from './clepsydra-palette.ts';
import { type KeReading, keBranch, keReadingAt, waterLevel } from './ke-reading.ts';
import { paintClepsydra, paintDrips } from './paint-clepsydra.ts';

const stepMs = 100;
/**
 * With steps of 100 ms a phase lasts two seconds. Step 25 gives 5 / 20 = 0.25; the highest value
 * is 0.95, after which it starts again at 0.
 */
const stepsInPhase = 20;

const readingOf = ({ instantMs, moment }: DeskFrame): KeReading =>
  keReadingAt(readingAt(instantMs, moment.offsetMinutes));

/**
 * `ke` counts from 0 and is shown from 1, so a reading of 0 is called 1.
 */
const keText = (text: Text, { ke }: KeReading): string =>
  text('faceKeNumber', { ke: String(ke + 1) });

function ClepsydraFace({ frame }: FaceProps) {
  const { skin } = frame;
  const mayMove = useMayMove(frame);
  // Kept for as long as the skin is, because both paint functions below are made anew with each
  // new palette.
  const palette = useMemo(() => clepsydraPaletteFor(skin), [skin]);
  const reading = readingOf(frame);
  // Stands for the whole reading in the memo below, as the object itself differs at each render.
  // Whatever paintClepsydra takes from the reading must therefore follow from this number.
  const { msSince2300 } = reading;
  // biome-ignore lint/correctness/useExhaustiveDependencies: a reading is made anew each time
  const still = useMemo(
    () => (pen: Pen) => paintClepsydra(pen, palette, reading),
    [palette, msSince2300],
  );
  const level = waterLevel(reading);
  // Must stay the same function between renders: MovingCanvas has it among its dependencies, and a
  // new one would clear the timer and begin again at step 0.
  const drips = useMemo(
    () => (pen: Pen, step: number) =>
      paintDrips(pen, palette, level, (step % stepsInPhase) / stepsInPhase),
    [palette, level],
  );
  return (
    <DesignBox testId={`clepsydra-${mayMove ? 'live' : 'static'}`}>
      <div>
        <Painted {...design} paint={still} />
      </div>
      {mayMove && (
        <div>
          <MovingCanvas {...design} paint={drips} stepMs={stepMs} isMoving />
        </div>
      )}
      <Captions frame={frame} reading={reading} palette={palette} />
    </DesignBox>
  );
}

interface CaptionsProps extends FaceProps {
  readonly reading: KeReading;
  readonly palette: ClepsydraPalette;
}

function Captions({ frame, reading, palette }: CaptionsProps) {
  const text = useText();
  const type = useType();
  const branch = keBranch(reading);
  const number = String(reading.ke + 1);
  // Cuts the number out of the translated sentence so that it can be set larger. For the number
  // 12, "Mark 12 today" gives "Mark " and " today". It has to be written exactly as keText writes
  // it, or nothing is cut and the whole sentence stands before the number.
  const [before = '', after = ''] = keText(text, reading).split(number);
  const folkName = text('doubleHourFolkName', { index: String(branch) });
  return (
    <ShrunkText className={styles.captions} dir={directionOf(text.localeName)}>
      <div style={{ color: cssColor(palette.quiet) }}>
        <p style={type.plain(15)}>{joinTexts(text, [branches[branch], folkName])}</p>
        <p className={styles.ke} style={{ ...type.plain(20), color: cssColor(palette.number) }}>
          {before}
          <span style={type.plain(56, { weight: 300 })}>{number}</span>
          {after}
        </p>
        <p style={type.plain(13)}>{text('faceHundredKeSystem')}</p>
        <p className={styles.clock} style={type.plain(14)}>
          {clockTextOf(text, frame)}
        </p>
      </div>
    </ShrunkText>
  );
}

/**
 * `speak` gets only the frame, so it works out the reading again. Its words name the face's button
 * and are also spoken when a new double-hour begins.
 */
export const clepsydra: DeskForm = {
  Face: ClepsydraFace,
  speak: (text, frame) =>
    joinSpokenParts(text, [
      clockTextOf(text, frame),
      doubleHourTextOf(text, frame),
      keText(text, readingOf(frame)),
    ]),
};
