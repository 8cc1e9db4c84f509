/*
 * Shows the hour as a dial plate with captions beside or below it, and gives the same moment as
 * spoken words. The face measures its room first, derives the side of the dial from it, and draws
 * nothing until that side is above zero. The frame sets the turn of the rings, while the compass
 * heading turns a separate arrow and leaves the plate alone.
 */
import type { DialRingRadians } from '#casting/painters/ring-radians.ts';
import { joinSpokenParts } from '#l10n/join-spoken-parts.ts';
import { useText } from '#l10n/use-text.tsx';
import { pillarName } from '#l10n/words/calendar-names.ts';
import { useHeadingDegrees } from '#place/compass/heading-readout.tsx';
import type { DeskFrame } from '#services/desk-frame.ts';
import { useServices } from '#services/use-services.ts';
import { useType } from '#ui/controls/use-type.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import { useSize } from '#ui/layout/use-size.ts';
import type { DeskForm, FaceProps } from '../../desk/desk-form.ts';
import {
  clockTextOf,
  doubleHourRangeLabel,
  doubleHourTextOf,
  termWithPentad,
} from '../../desk/face-texts.ts';
import { ShrunkText } from '../../desk/shrunk-text.tsx';
import styles from './hour-wheel.module.css';
import { StillPlate } from './still-plate.tsx';

const minutesInDoubleHour = 120;

/** The present double-hour stands at the top and leaves it as it runs. */
function ringsAt({ moment, isStill }: DeskFrame): DialRingRadians {
  const { pillars, doubleHour } = moment;
  // A still frame stays at the start of its double-hour, so its plate keeps the same angle until
  // the next one begins.
  const passed = isStill ? 0 : doubleHour.minutesInto / minutesInDoubleHour;
  // Of the six angles the fourth alone turns, by 30 degrees for each double-hour. With hourBranch
  // 2 and 30 minutes gone it is -(2 + 0.25) * 30 = -67.5 degrees. The end of branch 11 comes to a
  // full circle, so the return to 0 makes no jump.
  return [0, 0, 0, -(pillars.hourBranch + passed) * (Math.PI / 6), 0, 0];
}

const isNarrow = ({ width }: Size): boolean => width < 400;

/**
 * Leaves room for the captions. A room of 360 by 640 is narrow and gives min(288, 216) = 216; one
 * of 700 by 400 gives min(400, 420) = 400.
 */
const dialSideIn = (room: Size): number =>
  Math.min(isNarrow(room) ? 0.45 * room.height : room.height, 0.6 * room.width);

function HourWheelFace({ frame }: FaceProps) {
  // The ref sits on the outer element, which is there even before a size is known; otherwise there
  // would be nothing to measure.
  const [ref, room] = useSize<HTMLDivElement>();
  const heading = useHeadingDegrees(useServices().heading);
  const side = room && dialSideIn(room);
  return (
    <div
      ref={ref}
      className={styles.face}
      data-narrow={(room && isNarrow(room)) || undefined}
      data-testid={`chen-wheel-${frame.isStill ? 'static' : 'live'}`}
    >
      {room && side !== undefined && side > 0 && (
        <>
          <div className={styles.dial} style={{ width: side, height: side }}>
            <StillPlate frame={frame} side={side} rings={ringsAt(frame)} />
            {heading !== undefined && <North degrees={heading} />}
          </div>
          <Captions frame={frame} isWide={room.width > 700} hasHeading={heading !== undefined} />
        </>
      )}
    </div>
  );
}

interface CaptionsProps extends FaceProps {
  readonly isWide: boolean;
  /**
   * Without a heading there is no arrow, and the line that explains it has to go as well.
   */
  readonly hasHeading: boolean;
}

function Captions({ frame, isWide, hasHeading }: CaptionsProps) {
  const text = useText();
  const type = useType();
  return (
    <ShrunkText className={styles.captions}>
      <p style={type.serif(28)}>{frame.moment.pillars.dayPair.name}</p>
      <p className={styles.term} style={type.plain(16)}>
        {termWithPentad(text, frame)}
      </p>
      <hr className={styles.line} />
      <p style={type.plain(isWide ? 26 : 22)}>{doubleHourTextOf(text, frame)}</p>
      <p className={styles.quiet} style={type.plain(13)}>
        {doubleHourRangeLabel(text, frame)}
      </p>
      {hasHeading && (
        <p className={styles.compass} style={type.plain(12)}>
          {text('faceArrowPointsNorth')}
        </p>
      )}
    </ShrunkText>
  );
}

/**
 * Turns against the heading: when the device faces east, at 90 degrees, the arrow points left. It
 * is hidden from screen readers.
 */
function North({ degrees }: { readonly degrees: number }) {
  return (
    <svg
      className={styles.north}
      viewBox="0 0 24 24"
      style={{ rotate: `${-degrees}deg` }}
      aria-hidden
    >
      <path d="M12 2L19 21L12 17L5 21Z" />
    </svg>
  );
}

export const hourWheel: DeskForm = {
  Face: HourWheelFace,
  speak: (text, frame) =>
    joinSpokenParts(text, [
      clockTextOf(text, frame),
      doubleHourTextOf(text, frame),
      pillarName(text, frame.moment.pillars.dayPair),
      termWithPentad(text, frame),
    ]),
};
