/*
 * Draws a sundial with captions for the place and instant of a desk frame, and tells the main part
 * of the same reading in speech. The face measures its own box first, so nothing is painted until
 * a size is known. The shadow is computed anew at each render, while the data of the day is kept
 * until its date, offset or place changes. Both go to the painter and to the captions. Speech
 * takes its shadow from the same function, so badge and moon line agree on screen and aloud.
 */
import { useMemo } from 'react';
import { type DialShadowResult, dialShadowAt } from '#calendar/sundial.ts';
import { oneDecimal } from '#l10n/decimals.ts';
import { joinSpokenParts } from '#l10n/join-spoken-parts.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { clockText } from '#l10n/names/date-words.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { doubleHourOfBranch, localizedMoonPhase } from '#l10n/words/calendar-names.ts';
import type { DeskFrame } from '#services/desk-frame.ts';
import { useType } from '#ui/controls/use-type.ts';
import { Painted } from '#ui/icons/painted.tsx';
import type { Size } from '#ui/layout/device-layout.ts';
import { useSize } from '#ui/layout/use-size.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import type { DeskForm, FaceProps } from '../../desk/desk-form.ts';
import { clockTextOf, doubleHourTextOf } from '../../desk/face-texts.ts';
import { placeOfFrame } from '../../desk/place-of-frame.ts';
import { ShrunkText } from '../../desk/shrunk-text.tsx';
import { sceneTimeFromMoment } from '../../painting/scene-time.ts';
import { paintSundial } from './paint-sundial.ts';
import styles from './sundial.module.css';
import { type SundialDay, sundialDay } from './sundial-day.ts';

interface Light {
  readonly shadow: DialShadowResult;
  /**
   * Decides the badge before the source of the light is looked at.
   */
  readonly isGuess: boolean;
}

/**
 * Shadow and flag come from one lookup of the place, so the badge speaks of the very coordinates
 * that the shadow was computed for.
 */
function lightOf(frame: DeskFrame): Light {
  const { latitude, longitude, isGuess } = placeOfFrame(frame);
  return { shadow: dialShadowAt(frame.instantMs, latitude, longitude), isGuess };
}

function useDay(frame: DeskFrame): SundialDay {
  const { instantMs, offsetAt, moment } = frame;
  const { offsetMinutes } = moment;
  const time = sceneTimeFromMoment({ instantMs, offsetMinutes, offsetAt });
  const place = placeOfFrame(frame);
  const { year, month, day } = time.local;
  // Joined into a string, so that the memo compares by value. The offset belongs to it because a
  // day on which the clocks change has two, and the coordinates because the same date has another
  // sunrise elsewhere.
  const key = [year, month, day, offsetMinutes, place.latitude, place.longitude].join();
  // biome-ignore lint/correctness/useExhaustiveDependencies: a day is the same at each of its minutes
  return useMemo(() => sundialDay(time, place), [key]);
}

function SundialFace({ frame }: FaceProps) {
  const text = useText();
  const [ref, room] = useSize<HTMLDivElement>();
  const day = useDay(frame);
  const light = lightOf(frame);
  const isNarrow = room !== undefined && room.width < 460;
  // Undefined until the room is measured. In a narrow room 9/5 of the side and a gap of 12 must
  // fit the height: 400 by 600 gives min(400, 326.7) = 326.7. In a wide one the dial takes at most
  // 56 % of the width less 24: 800 by 500 gives min(500, 434.56) = 434.56.
  const side =
    room &&
    (isNarrow
      ? Math.min(room.width, ((room.height - 12) * 5) / 9)
      : Math.min(room.height, (room.width - 24) * 0.56));
  const { shadow } = light;
  const paint = (pen: Pen, size: Size) =>
    paintSundial(pen, size, {
      ...{ skin: frame.skin, text, shadow, day },
      moonElongation: frame.moment.moonPhase.elongation,
    });
  return (
    <div
      ref={ref}
      className={styles.face}
      data-narrow={isNarrow || undefined}
      data-testid={`sundial-${frame.isStill ? 'static' : 'live'}`}
    >
      {side !== undefined && side > 0 && (
        <>
          <Painted width={side} height={side} paint={paint} className={styles.dial} />
          <Captions frame={frame} day={day} light={light} />
        </>
      )}
    </div>
  );
}

interface CaptionsProps extends FaceProps {
  readonly day: SundialDay;
  readonly light: Light;
}

/**
 * A guessed place outranks the light: under the moon, too, the estimate is named and not the
 * moondial.
 */
function badgeOf(text: Text, { shadow, isGuess }: Light): string {
  if (isGuess) return text('faceSundialTimeZoneEstimate');
  return text(shadow.source === 'moon' ? 'faceMoondialTitle' : 'faceSundialName');
}

function moonText(text: Text, { moment }: DeskFrame, { shadow }: Light): string {
  const phase = localizedMoonPhase(text, moment.moonPhaseName);
  return joinTexts(text, [phase, `${Math.round(100 * shadow.moon.illuminatedFraction)}%`]);
}

function Captions({ frame, day, light }: CaptionsProps) {
  const text = useText();
  const type = useType();
  const { hourBranch } = frame.moment.pillars;
  // Either may be undefined, and then their row is left out. The test is against undefined because
  // 0° is a valid angle. An azimuth of 359.6 rounds to 360, which the remainder turns into 0.
  const { altitude, azimuth } = light.shadow;
  return (
    <ShrunkText className={styles.captions}>
      <p className={styles.accent} style={type.plain(13)}>
        {badgeOf(text, light)}
      </p>
      <p className={styles.clock} style={type.plain(48, { weight: 300, height: 1.1 })}>
        {clockTextOf(text, frame)}
      </p>
      <p className={styles.hour}>
        <span style={type.serif(24)}>{doubleHourOfBranch(text, hourBranch)}</span>
        <span className={styles.quiet} style={type.plain(15)}>
          {text('doubleHourFolkName', { index: String(hourBranch) })}
        </span>
      </p>
      {(day.sunrise || day.sunset) && (
        <p className={styles.pairs} style={type.plain(14)}>
          {day.sunrise && (
            <span>
              <i>▲</i> {clockText(text, day.sunrise)}
            </span>
          )}
          {day.sunset && (
            <span>
              <i>▼</i> {clockText(text, day.sunset)}
            </span>
          )}
        </p>
      )}
      {altitude !== undefined && azimuth !== undefined && (
        <p className={styles.pairs} style={type.plain(14)}>
          <span className={styles.quiet}>{text('faceStarAltitude')}</span>
          <span data-testid="sundial-altitude">{oneDecimal(text, altitude)}°</span>
          <span className={styles.quiet}>{text('faceStarAzimuth')}</span>
          <span data-testid="sundial-azimuth">{Math.round(azimuth) % 360}°</span>
        </p>
      )}
      <p className={styles.moon} style={type.plain(14)}>
        {moonText(text, frame, light)}
      </p>
    </ShrunkText>
  );
}

export const sundial: DeskForm = {
  Face: SundialFace,
  // Follows the order of the captions, but leaves out sunrise, sunset and the two angles.
  speak(text, frame) {
    const light = lightOf(frame);
    return joinSpokenParts(text, [
      badgeOf(text, light),
      clockTextOf(text, frame),
      doubleHourTextOf(text, frame),
      moonText(text, frame, light),
    ]);
  },
};
