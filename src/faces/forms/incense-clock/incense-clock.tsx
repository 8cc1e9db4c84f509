/*
 * Shows the present double-hour as a coil of incense that burns down, with captions that tell the
 * same in words and in eight segments. The share burnt is worked out once in the face and handed
 * to the layers and the captions, so coil, ember and segments agree. Plate, glow and ember are
 * separate canvases of equal size, stacked in that order.
 */
import { useMemo } from 'react';
import { clamp } from '#base/numbers.ts';
import { branches } from '#calendar/sexagenary.ts';
import { joinSpokenParts } from '#l10n/join-spoken-parts.ts';
import { directionOf } from '#l10n/locales.ts';
import { useText } from '#l10n/use-text.tsx';
import type { DeskFrame } from '#services/desk-frame.ts';
import { useType } from '#ui/controls/use-type.ts';
import { Painted } from '#ui/icons/painted.tsx';
import type { Size } from '#ui/layout/device-layout.ts';
import type { Skin } from '#ui/skin/skins.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { DesignBox } from '../../desk/design-box.tsx';
import type { DeskForm, FaceProps } from '../../desk/desk-form.ts';
import { clockTextOf, doubleHourSpan, doubleHourTextOf } from '../../desk/face-texts.ts';
import { ShrunkText } from '../../desk/shrunk-text.tsx';
import { useMayMove } from '../../desk/use-leaving.ts';
import styles from './incense-clock.module.css';
import { paintEmber, paintEmberGlow, paintIncensePlate } from './paint-incense.ts';

/**
 * Places of the eight segments, each 15 minutes of the 120; stateOf divides by the same 8.
 */
const segments = [0, 1, 2, 3, 4, 5, 6, 7];

/** Of the double-hour, 0 to 1. */
const burntAt = ({ moment }: DeskFrame): number => clamp(moment.doubleHour.minutesInto / 120, 0, 1);

function IncenseClockFace({ frame }: FaceProps) {
  const burnt = burntAt(frame);
  // Concerns the glow alone: without leave to move, its attribute is dropped and the drawing stays
  // as it is.
  const mayMove = useMayMove(frame);
  return (
    <DesignBox testId={`incense-clock-${frame.isStill ? 'static' : 'live'}`}>
      <div className={styles.dial}>
        <Layer paint={paintIncensePlate} skin={frame.skin} burnt={burnt} />
        <div className={styles.glow} data-breathes={mayMove || undefined}>
          <Layer paint={paintEmberGlow} skin={frame.skin} burnt={burnt} />
        </div>
        <Layer paint={paintEmber} skin={frame.skin} burnt={burnt} />
      </div>
      <Captions frame={frame} burnt={burnt} />
    </DesignBox>
  );
}

interface LayerProps {
  /**
   * Has to be a function that stays the same between renders, as the module's painters do. An
   * arrow written in the JSX would be new each time and defeat the memo in Layer.
   */
  readonly paint: (pen: Pen, size: Size, skin: Skin, burnt: number) => void;
  readonly skin: Skin;
  readonly burnt: number;
}

function Layer({ paint, skin, burnt }: LayerProps) {
  // Binds skin and share to the painter, so that Painted gets a new function when one of them
  // changes and the old one otherwise.
  const draw = useMemo(
    () => (pen: Pen, size: Size) => paint(pen, size, skin, burnt),
    [paint, skin, burnt],
  );
  return <Painted width={392} height={392} paint={draw} />;
}

function Captions({ frame, burnt }: FaceProps & { readonly burnt: number }) {
  const text = useText();
  const type = useType();
  // The minutes left come from the same doubleHour record as the share burnt, so the words can't
  // run apart from the coil.
  const { pillars, doubleHour } = frame.moment;
  const { hourBranch } = pillars;
  return (
    <ShrunkText className={styles.column} dir={directionOf(text.localeName)}>
      <div className={styles.lines}>
        <p className={styles.eyebrow} style={type.plain(11.5, { em: 0.2 })}>
          {text('faceIncenseSealTitle')}
        </p>
        <p className={styles.hour}>
          <span style={type.serif(66, { height: 1 })}>{branches[hourBranch]}</span>
          <span className={styles.quiet} style={type.serif(17, { em: 0.14 })}>
            {text('doubleHourFolkName', { index: String(hourBranch) })}
          </span>
        </p>
        <p style={type.plain(15)}>
          {text('faceIncenseSealMinutesLeft', { minutes: doubleHour.minutesLeft })}
        </p>
        <p className={styles.range} style={type.plain(12)}>
          {doubleHourSpan(text, frame)}
        </p>
        <div className={styles.segments} data-testid="incense-clock-nodes">
          {segments.map((segment) => (
            <i key={segment} data-state={stateOf(segment, burnt)} />
          ))}
        </div>
        <p className={styles.quiet} style={type.plain(11)}>
          {text('faceIncenseSealSegments')}
        </p>
        <div className={styles.branches} style={type.serif(13, { height: 22 / 13 })}>
          {branches.map((branch, place) => (
            <span key={branch} data-now={place === hourBranch || undefined}>
              {branch}
            </span>
          ))}
        </div>
      </div>
    </ShrunkText>
  );
}

/**
 * At 50 minutes burnt is 0.417: segments 0 to 2 are burnt, since 3 / 8 = 0.375 is reached, segment
 * 3 is burning until 0.5, and the rest are whole. At 0 the first segment already burns; at 1 all
 * eight are burnt and none is burning.
 */
function stateOf(segment: number, burnt: number): 'burnt' | 'burning' | 'whole' {
  // This test has to come first, because a segment that is burnt through meets the condition for
  // burning too.
  if (burnt >= (segment + 1) / 8) return 'burnt';
  return burnt >= segment / 8 ? 'burning' : 'whole';
}

export const incenseClock: DeskForm = {
  Face: IncenseClockFace,
  // Speaks the minutes left in place of the segments, with the same text as the caption.
  speak: (text, frame) =>
    joinSpokenParts(text, [
      clockTextOf(text, frame),
      doubleHourTextOf(text, frame),
      text('faceIncenseSealMinutesLeft', { minutes: frame.moment.doubleHour.minutesLeft }),
    ]),
};
