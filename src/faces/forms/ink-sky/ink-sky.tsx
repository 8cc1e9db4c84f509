/*
 * Shows the hour as a painted sky, with its names and a line of times on top. The frame gives the
 * minute of the local day and, if the place is known, the sun's times for that day; from these a
 * scene is made that holds for the minute. The canvas then calls the painter with a step number,
 * which is turned into seconds, so drifting and twinkling need no new scene.
 */
import { useMemo } from 'react';
import { graphemes } from '#base/graphemes.ts';
import { formatMinuteOfDay, msPerDay } from '#calendar/clock-reading.ts';
import { branches } from '#calendar/sexagenary.ts';
import { skyDayCached } from '#calendar/sky-day.ts';
import { joinSpokenParts } from '#l10n/join-spoken-parts.ts';
import { readsHan } from '#l10n/language-traits.ts';
import { withOwnClockMark } from '#l10n/names/date-words.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import type { DeskFrame } from '#services/desk-frame.ts';
import { cssColor } from '#ui/color/color.ts';
import { useType } from '#ui/controls/use-type.ts';
import { nightRedSkin, type Skin } from '#ui/skin/skins.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { DesignBox, design } from '../../desk/design-box.tsx';
import type { DeskForm, FaceProps } from '../../desk/desk-form.ts';
import { clockTextOf, doubleHourTextOf } from '../../desk/face-texts.ts';
import { MovingCanvas } from '../../desk/moving-canvas.tsx';
import { placeOfFrame } from '../../desk/place-of-frame.ts';
import { ShrunkText } from '../../desk/shrunk-text.tsx';
import { useMayMove } from '../../desk/use-leaving.ts';
import { sceneTimeFromMoment } from '../../painting/scene-time.ts';
import { midnightOf } from '../../painting/sun-of-day.ts';
import styles from './ink-sky.module.css';
import { paintInkSky } from './paint-ink-sky.ts';
import {
  daylightShare,
  moonPoint,
  type SkyMinutes,
  skyMinutesOf,
  skyTimeAt,
  skyTonesAt,
  sunPoint,
} from './sky-time.ts';
import { SkyInk } from './sky-tones.ts';

/**
 * Serves both the canvas and the conversion to seconds. A different value makes the motion finer
 * or coarser but leaves its speed alone.
 */
const stepMs = 250;

/** Without a place nobody knows when the sun rises. */
function skyOf(frame: DeskFrame): { readonly minute: number; readonly sky?: SkyMinutes } {
  const { instantMs, moment } = frame;
  const time = sceneTimeFromMoment({ instantMs, offsetMinutes: moment.offsetMinutes });
  const minute = 60 * time.local.hour + time.local.minute;
  const { latitude, longitude, isGuess } = placeOfFrame(frame);
  // A guessed place would give false times, so sky stays undefined: the foot line then leaves out
  // sunrise and sunset, and the scene is made from the minute alone.
  if (isGuess) return { minute };
  const startMs = midnightOf(time);
  // The day is looked up from local midnight, and skyMinutesOf gets the same start, so that its
  // minutes count from there.
  const day = skyDayCached({ startMs, endMs: startMs + msPerDay }, latitude, longitude);
  return { minute, sky: skyMinutesOf(day, startMs) };
}

function painterFor(skin: Skin, minute: number, sky: SkyMinutes | undefined) {
  const skyTime = skyTimeAt(minute, sky);
  // Worked out once for each painter rather than at each step, as nothing in it depends on the
  // seconds.
  const scene = {
    ink: new SkyInk(skin),
    ...{ skyTime, tones: skyTonesAt(skyTime) },
    ...{ sun: sunPoint(minute, sky), moon: moonPoint(minute, sky) },
    daylight: daylightShare(minute, sky),
  };
  // Step 6 is 6 * 250 / 1000 = 1.5 seconds.
  return (pen: Pen, step: number) => paintInkSky(pen, scene, (step * stepMs) / 1000);
}

/**
 * Shared by the face and the spoken text, so that both name the hour alike.
 */
const folkNameOf = (text: Text, { moment }: DeskFrame): string =>
  text('doubleHourFolkName', { index: String(moment.pillars.hourBranch) });

function InkSkyFace({ frame }: FaceProps) {
  const mayMove = useMayMove(frame);
  // The sky is a new object at each render. The painter's memo therefore compares its JSON text,
  // and a frame within the same minute keeps the painter it has.
  const { minute, sky } = skyOf(frame);
  const { skin } = frame;
  // biome-ignore lint/correctness/useExhaustiveDependencies: the sky of a minute is the same
  const paint = useMemo(() => painterFor(skin, minute, sky), [skin, minute, JSON.stringify(sky)]);
  return (
    <>
      <DesignBox testId={`ink-sky-${mayMove ? 'live' : 'static'}`} covers>
        <div>
          <MovingCanvas {...design} paint={paint} stepMs={stepMs} isMoving={mayMove} />
        </div>
      </DesignBox>
      <DesignBox
        testId="ink-sky-words"
        color={skin.name === nightRedSkin.name ? cssColor(skin.ink) : '#f3ecdd'}
      >
        <HourName frame={frame} />
        <FootLine frame={frame} sky={sky} />
      </DesignBox>
    </>
  );
}

/** Han script stands in a column; other words are turned. */
function HourName({ frame }: FaceProps) {
  const text = useText();
  const type = useType();
  const isHan = readsHan(type.language);
  // Splits by graphemes, not by code units, so that a character made of several units stays whole
  // in its line.
  const column = (words: string) => (isHan ? graphemes(words).join('\n') : words);
  return (
    <ShrunkText className={styles.column}>
      <div className={styles.names} data-han={isHan || undefined}>
        <span className={styles.seal} style={type.serif(16, { height: 1 })}>
          {branches[frame.moment.pillars.hourBranch]}
        </span>
        <span className={styles.name} style={type.serif(isHan ? 54 : 40, { height: 1.2 })}>
          {column(folkNameOf(text, frame))}
        </span>
        <span className={styles.name} style={type.plain(14, { height: 1.2 })}>
          {column(doubleHourTextOf(text, frame))}
        </span>
      </div>
    </ShrunkText>
  );
}

function FootLine({ frame, sky }: FaceProps & { readonly sky: SkyMinutes | undefined }) {
  const text = useText();
  const type = useType();
  // The empty object lets both times be undefined without a place. Each is tested by itself and
  // against undefined, since a day may lack one of them and minute 0 is a valid time.
  const { sunrise, sunset } = sky ?? {};
  return (
    <ShrunkText className={styles.foot}>
      <p style={type.plain(12)}>
        <span>{clockTextOf(text, frame)}</span>
        {sunrise !== undefined && (
          <span>↑ {withOwnClockMark(text, formatMinuteOfDay(sunrise))}</span>
        )}
        {sunset !== undefined && <span>↓ {withOwnClockMark(text, formatMinuteOfDay(sunset))}</span>}
        <span>
          {text('faceSundialMinutesLeft', { minutes: frame.moment.doubleHour.minutesLeft })}
        </span>
      </p>
    </ShrunkText>
  );
}

export const inkSky: DeskForm = {
  Face: InkSkyFace,
  fillsWindow: true,
  // Leaves out sunrise and sunset, which the foot line shows.
  speak: (text, frame) =>
    joinSpokenParts(text, [
      clockTextOf(text, frame),
      folkNameOf(text, frame),
      doubleHourTextOf(text, frame),
    ]),
};
