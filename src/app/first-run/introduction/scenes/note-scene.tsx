/*
 * Draws the scene in which a sample card gets a note, photos and a seal, while a second phone
 * shows a month full of seals. Real components of the app are fed with fixed data and with actions
 * that do nothing. Two things drive it on the same timeline: the cues move elements found by
 * selector, and the timeline hooks change what React renders, which is the seal and the length of
 * the note. The times of both are set by hand and have to be kept in step.
 */
import { useMemo, useRef, useState } from 'react';
import { graphemes } from '#base/graphemes.ts';
import { clamp } from '#base/numbers.ts';
import { ZoneClock } from '#calendar/zone-clock.ts';
import { useText } from '#l10n/use-text.tsx';
import { SealMonthCard } from '#me/seals/month-card.tsx';
import type { BackLayout } from '#reading/card/drawing/back-layout.ts';
import { type BackActions, BackFace, useBackLayout } from '#reading/card/sign-card/back-face.tsx';
import { CardShape } from '#reading/card/sign-card/card-shape.ts';
import { AppearingNote } from '#reading/card/sign-card/note-field.tsx';
import { signRecordOf } from '#reading/card/sign-card/use-sign-record.ts';
import { useServices } from '#services/use-services.ts';
import { SilentSeals } from '#ui/controls/glyph-ring.tsx';
import { SettingsPage } from '#ui/controls/settings/settings-page.tsx';
import { useUiLanguage } from '#ui/controls/use-type.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import firstPicture from '../../../../../assets/onboarding/fireworks-1.jpg';
import secondPicture from '../../../../../assets/onboarding/fireworks-2.jpg';
import {
  breathingPulse,
  demoTapGlow,
  timelineEntrance,
  useCues,
  useTimelineSteps,
  useTimelineValue,
} from '../entrance-timeline.ts';
import { PhoneFrame, phoneComes, phoneDensity, secondPhoneComes } from './phone-frame.tsx';
import { introSampleSign } from './sample.ts';
import styles from './scenes.module.css';
import { IntroSignMockup } from './sign-mockup.tsx';

const pictures = [firstPicture, secondPicture];

const introCalendarDay = { year: 2026, month: 10, day: 31 };
/** Three on every day. */
const introCalendarMarks = '3'.repeat(31);
/** The last day of each week of that month. */
const weekEnds = [3, 10, 17, 24, 31];

/**
 * `map` hands in the index as `week`, so each row starts 60 ms after the one before: the first at
 * 2200, the fifth at 2440. The first week counts down from 3 to -3, and the numbers below 1 name
 * no day of the month.
 */
const weekComes = (lastDay: number, week: number) => {
  const days = Array.from({ length: 7 }, (_, index) => `[data-day="${lastDay - index}"]`);
  return timelineEntrance(days.join(), [2200 + 60 * week, 2460 + 60 * week]);
};

/**
 * The tap and the pulse share this selector, so both act on the same seal. The pulse starts at
 * 2200, after the tap has ended at 2090, and so the two don't scale it at once.
 */
const secondSeal = '[data-step="2"] [data-seal]';

/**
 * The tap at 600 to 840 leads into the note, which is written from 820 to 1820. The second seal is
 * tapped from 1850 and turns sealed at 1960, in the middle of that tap. Whoever moves one of these
 * times has to move its partner in the code below too.
 */
const cues = [
  phoneComes('sign'),
  ...demoTapGlow('[data-action="记"]', [600, 840]),
  secondPhoneComes('seals', [1500, 2100]),
  ...demoTapGlow(secondSeal, [1850, 2090], { pressedScale: 0.9 }),
  timelineEntrance('[data-testid="back-photo-row"] > *', [2100, 2400], { eachMs: 60, dy: 6 }),
  ...weekEnds.map(weekComes),
  timelineEntrance('[data-testid^="seal-month"] header', [2560, 2800]),
  breathingPulse(secondSeal, {
    fromMs: 2200,
    seconds: 3.6,
    swollen: { scale: '1.03', opacity: 0.9 },
  }),
];

/**
 * Made once, so that the mockup gets the same set on every render.
 */
const lit = new Set(['记']);

/** A card is kept with a note and photos, and a month fills with seals. */
export default function IntroNoteScene() {
  const text = useText();
  const { platform } = useServices();
  const root = useCues<HTMLDivElement>(cues);
  const clock = useMemo(() => new ZoneClock('Asia/Tokyo', platform.zone), [platform]);
  return (
    <div ref={root} className={styles.scene}>
      <PhoneFrame rect={[190, 75, 390, 335]} name="seals">
        <SettingsPage title={text('sealRecordTitle')}>
          <SealMonthCard
            year={2026}
            month={10}
            today={introCalendarDay}
            selectedDay={introCalendarDay.day}
            seals={introCalendarMarks}
            clock={clock}
            onDay={ignore}
          />
        </SettingsPage>
      </PhoneFrame>
      <PhoneFrame rect={[14, 36, 198, 442]} name="sign" isInFront>
        <IntroSignMockup highlighted={lit} hasNote>
          <SilentSeals value={true}>
            <KeptCard />
          </SilentSeals>
        </IntroSignMockup>
      </PhoneFrame>
    </div>
  );
}

const ignore = () => {};
/**
 * Outside the component, these keep their identity from render to render.
 */
const actions: BackActions = {
  openNote: ignore,
  closeNote: ignore,
  seal: ignore,
  addPhoto: ignore,
  openPhoto: ignore,
  showPhotoOptions: ignore,
};

/** How far the note is written. */
const introNoteProgress = (ms: number): number =>
  prefersReducedMotion() ? 1 : clamp((ms - 820) / 1000, 0, 1);

function KeptCard() {
  const text = useText();
  const services = useServices();
  const language = useUiLanguage();
  const sign = introSampleSign(services, text('sampleQuestionText'));
  // `passed` is 0 until 1960 ms, and above 0 from then on.
  const { passed } = useTimelineSteps([1960]);
  const note = text('onboardingStoryFireworks');
  const [shape] = useState(() => new CardShape());
  const field = useRef<HTMLTextAreaElement>(null);
  const { current, repository } = services.readings;
  // Only the second action is ever sealed, whatever the stored record says. The record is made
  // again when `passed` changes, not on the frames between.
  const record = useMemo(() => {
    const kept = signRecordOf(current, sign, language, repository.libraries.value.library);
    return {
      ...kept,
      actions: kept.actions.map((action, place) => ({
        ...action,
        isSealed: place === 1 && passed > 0,
      })),
    };
  }, [current, repository, sign, language, passed]);
  // The layout gets the whole note from the start, so lines don't shift while it is being written.
  const layout = useBackLayout(sign, record, note)();
  return (
    <BackFace
      sign={sign}
      record={record}
      layout={layout}
      density={phoneDensity()}
      shape={shape}
      note={{ isOpen: false, text: note, write: ignore, field }}
      appearingNote={<WrittenNote layout={layout} />}
      pictures={pictures}
      pendingPhotos={0}
      natalStamped={false}
      actions={actions}
    />
  );
}

/** By itself, since it changes on nearly every frame. */
function WrittenNote({ layout }: { readonly layout: BackLayout }) {
  // Counted in graphemes, so that an emoji or an accented letter made of several code points
  // appears in one piece.
  const length = useMemo(() => graphemes(layout.note.text).length, [layout]);
  // At 1320 ms half of the note is there: of 41 graphemes, 20. With reduced motion it is all there
  // at once.
  const count = useTimelineValue((ms) => Math.floor(length * introNoteProgress(ms)));
  return <AppearingNote layout={layout} count={count} />;
}
