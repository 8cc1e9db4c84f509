/*
 * Draws the scene in which a sample card is read on one phone and a question about it is answered
 * on another. Cues move the phones, the taps and the parts of the paper. Next to them, timeline
 * steps change the React state: which glyphs are lit below the card, and whether the answer is in
 * the conversation. Both run on the same timeline, so their times have to be changed together. The
 * components are those of the app, with sample texts and actions that do nothing.
 */
import { type ReactNode, useMemo, useState } from 'react';
import { DockMotion } from '#confidant/dock/dock-motion.ts';
import { PaperDock } from '#confidant/dock/paper-dock.tsx';
import { QuestionField } from '#confidant/dock/question-field.ts';
import { plainMessage } from '#confidant/plain-message.ts';
import { Conversation } from '#confidant/turn/conversation.tsx';
import type { TurnDeeds } from '#confidant/turn/turn-deeds.ts';
import { useText } from '#l10n/use-text.tsx';
import { HexagramReveal } from '#reading/card/reveal/hexagram-reveal.ts';
import { FrontFace, useFrontLayout } from '#reading/card/sign-card/front-face.tsx';
import { Section } from '#reading/deep/paper-section.tsx';
import { PaperPage } from '#reading/paper/paper-page.tsx';
import { useServices } from '#services/use-services.ts';
import type { MessageView } from '#store/confidant/message-view.ts';
import {
  breathingPulse,
  demoTapGlow,
  timelineEntrance,
  useCues,
  useTimelineSteps,
} from '../entrance-timeline.ts';
import { PhoneFrame, phoneComes, phoneDensity, secondPhoneComes } from './phone-frame.tsx';
import { introSampleSign } from './sample.ts';
import styles from './scenes.module.css';
import { IntroSignMockup } from './sign-mockup.tsx';

/**
 * The steps further down fall inside these windows: the first glyph lights up at 800, during the
 * tap from 700 to 940, and the second at 2100, during the tap from 2000 to 2240. The answer comes
 * at 1380, while the second phone is still arriving.
 */
const cues = [
  phoneComes('sign'),
  ...demoTapGlow('[data-action="读"]', [700, 940]),
  secondPhoneComes('asked', [860, 1500]),
  timelineEntrance('[data-paper-section] > h2', [1200, 1440]),
  timelineEntrance('[data-launch-to]', [1260, 1500], { dy: 8 }),
  ...demoTapGlow('[data-action="问"]', [2000, 2240], { onLeave: true }),
  timelineEntrance('[data-paper-foot]', [2250, 2650], { dy: 8 }),
  breathingPulse('[data-action="问"]', {
    fromMs: 2300,
    seconds: 3.2,
    swollen: { outline: '1px solid color-mix(in srgb, var(--accent) 55%, transparent)' },
  }),
];

/** What can be done by then. */
const litAfter = [[], ['读'], ['读', '问']].map((glyphs) => new Set(glyphs));

/** A card is read, and a question about it answered. */
export default function IntroReadAskScene() {
  const text = useText();
  const services = useServices();
  const root = useCues<HTMLDivElement>(cues);
  const sign = introSampleSign(services, text('sampleQuestionText'));
  const layout = useFrontLayout(sign);
  // The initializer runs once, so later renders keep the same reveal.
  const [reveal] = useState(() => new HexagramReveal({ waits: false }));
  return (
    <div ref={root} className={styles.scene}>
      <PhoneFrame rect={[190, 20, 390, 444]} name="asked">
        <AskedPaper />
      </PhoneFrame>
      <PhoneFrame rect={[14, 36, 198, 442]} name="sign" isInFront>
        <ReadCard>
          <FrontFace
            sign={sign}
            layout={layout}
            density={phoneDensity()}
            reveal={reveal}
            comesUnseen={false}
          />
        </ReadCard>
      </PhoneFrame>
    </div>
  );
}

/** What lights up below the card doesn't draw the card anew. */
function ReadCard({ children }: { readonly children: ReactNode }) {
  // The step is kept here and not in the scene: when it changes, `children` is still the same
  // element, and React can leave the card alone. `passed` goes from 0 to 2 and picks one of the
  // three sets, so another step needs another set.
  const { passed } = useTimelineSteps([800, 2100]);
  return <IntroSignMockup highlighted={litAfter[passed]!}>{children}</IntroSignMockup>;
}

const ignore = () => {};
const deeds: TurnDeeds = {
  ask: ignore,
  askAgain: ignore,
  stop: ignore,
  setHelpful: ignore,
  // Unlike the others it has to return a promise.
  report: async () => {},
  toggleStep: ignore,
  openCitation: ignore,
};

/** Seven in the evening, wherever the phone is. */
const askedAt = Date.UTC(2026, 0, 20, 19);

/** The paper of the card, where it is asked about. */
function AskedPaper() {
  const text = useText();
  const { platform } = useServices();
  const { passed, isFresh } = useTimelineSteps([1380]);
  const hasArrived = isFresh(0);
  // Both hold state of their own, so they are made once, as a pair, and kept for as long as the
  // paper is mounted.
  const [[field, motion]] = useState(
    () =>
      [new QuestionField({ signId: '', scrollTop: () => undefined }), new DockMotion()] as const,
  );
  // The time is first taken as if it were UTC and then moved by the zone's offset. At 540 minutes,
  // 19:00 becomes 10:00 UTC, which that zone shows as 19:00 again.
  const createdAtMs = askedAt - 60_000 * platform.zone.offsetMinutesAt(askedAt);
  const question: MessageView = {
    ...plainMessage,
    id: 'question',
    role: 'user',
    body: text('sampleQuestionText'),
    createdAtMs,
  };
  // It is built on every render, but handed to the conversation only after the step at 1380.
  const answer: MessageView = {
    ...plainMessage,
    id: 'answer',
    role: 'assistant',
    replyTo: question.id,
    body: text('sampleAnswerText'),
    createdAtMs,
  };
  // The key has to be the id of the answer. The memo keeps the time of arrival as it was first
  // read; without it each render would read the clock again and the answer would seem to have just
  // arrived. When the step is not fresh, the map is empty.
  const arrivals = useMemo(
    () => new Map(hasArrived ? [['answer', platform.clock.now()]] : []),
    [hasArrived, platform],
  );
  return (
    <PaperPage
      title={text('commentaryTitle')}
      section={text('askAction')}
      scrollerRef={null}
      onBack={ignore}
      onMore={ignore}
      onWayBack={undefined}
      shade={null}
      readingPane={null}
      foot={
        <PaperDock
          field={field}
          motion={motion}
          hint={text('askFollowUpAction')}
          canSend
          hasRoomForPhotos
          photos={null}
          notice={null}
          onPhoto={async () => false}
          onSend={ignore}
          onFocus={ignore}
        />
      }
    >
      <Section name="ask" title={text('askAction')}>
        <Conversation
          messages={passed > 0 ? [question, answer] : [question]}
          suggestions={[]}
          access={{
            gate: 'none',
            isAllowed: true,
            reason: undefined,
            allowsImages: true,
            limit: undefined,
          }}
          isBusy
          hasNetwork
          arrivals={arrivals}
          deeds={deeds}
        />
      </Section>
    </PaperPage>
  );
}
