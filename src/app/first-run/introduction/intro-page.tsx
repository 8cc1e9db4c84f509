/*
 * Draws one page of the introduction: a scene, its title and text, and on the last page the button
 * into the app. IntroPage makes the timeline of the page, which reads its time from IntroPages by
 * place, and hands it the run, the visibility and the press that the view tells of.
 * IntroPageContent measures its box and its words, lets roomOn share out the space and scales the
 * scene to it. The cues find the words by their data-part, so those names must match.
 */
import { type ReactNode, useEffect, useId, useLayoutEffect, useRef, useState } from 'react';
import type { FixedMessageKey } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import { atMost, useType } from '#ui/controls/use-type.ts';
import { useSize } from '#ui/layout/use-size.ts';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { ActivityScope } from '#ui/motion/activity.tsx';
import { arrive } from '#ui/motion/curves.ts';
import { PrimaryButton } from '#ui/sheets/sheet-controls.tsx';
import readerStyles from '#ui/text/for-readers.module.css';
import { Sentences } from '#ui/text/sentences.tsx';
import { useValue } from '#ui/use-value.ts';
import {
  EntranceTimeline,
  EntranceTimelineScope,
  timelineEntrance,
  useCues,
} from './entrance-timeline.ts';
import styles from './intro-page.module.css';
import type { IntroPages, IntroStep, IntroView } from './intro-pages.ts';
import { roomOn, sceneScale } from './scene-size.ts';
import { IntroScene } from './scenes.tsx';

interface PageWords {
  readonly title: FixedMessageKey;
  readonly body: FixedMessageKey;
  /** What the scene has to say; screen readers pass over it. */
  readonly inScene?: FixedMessageKey;
}

const words: Readonly<Record<IntroStep, PageWords>> = {
  cast: {
    title: 'onboardingWhenInDoubt',
    body: 'onboardingCastForAnything',
    inScene: 'onboardingOfTheBook',
  },
  read_ask: { title: 'onboardingAskAgain', body: 'onboardingCommentary' },
  record: { title: 'onboardingDailyRecord', body: 'onboardingYearOfCards' },
};

interface IntroPageProps {
  readonly step: IntroStep;
  readonly place: number;
  readonly pages: IntroPages;
  readonly view: IntroView;
  /** Only the last page leads into the app. */
  readonly onStart?: (() => void) | undefined;
}

/** One scene with its words, in its own time. */
export function IntroPage({ step, place, pages, view, onStart }: IntroPageProps) {
  const { page, outgoing, pressed, runs } = view;
  // Made once for as long as the page is there, so place must not change for a mounted page.
  const [timeline] = useState(() => new EntranceTimeline(pages.ticks, () => pages.msOf(place)));
  const isCurrent = page === place;
  const isGoing = outgoing === place;
  const { state } = useServices().platform.lifecycle;
  // While one page gives way to another both are seen, and both scenes go on. When the app isn't
  // resumed, neither does.
  const isSeen = useValue(state) === 'resumed' && (isCurrent || isGoing);
  // Layout effects of children run first, so on the first drawing the cues of the words are
  // already in the timeline, paused, when their run arrives. Cues that join later take the run
  // from the timeline.
  useLayoutEffect(() => timeline.setRun(runs[place]!), [timeline, runs, place]);
  useLayoutEffect(() => timeline.setAmbient(isSeen), [timeline, isSeen]);
  useLayoutEffect(() => {
    // Has to come after setRun: a run that turns complete in the same drawing finishes the
    // animations, and would cut off the tap that press has just started.
    if (pressed === place) timeline.press();
  }, [timeline, pressed, place]);
  // Tells a page that is come back to from one that is new. Going back from place 1 to a place 0
  // that was seen to its end makes 0 'returning' and 1 'going'.
  const wasSeen = runs[place] === 'complete';
  return (
    <EntranceTimelineScope value={timeline}>
      <section
        className={styles.page}
        inert={!isCurrent}
        data-state={
          isCurrent
            ? outgoing !== undefined && wasSeen
              ? 'returning'
              : 'shown'
            : isGoing
              ? 'going'
              : 'hidden'
        }
        data-testid={`intro-${step}`}
      >
        <ActivityScope active={isSeen}>
          <IntroPageContent step={step} isCurrent={isCurrent} onStart={onStart}>
            <IntroScene step={step} />
          </IntroPageContent>
        </ActivityScope>
      </section>
    </EntranceTimelineScope>
  );
}

/**
 * These lists stand outside the components because useCues plays anew for every new array: one
 * made in each drawing would cancel and rebuild the animations each time. The body sets out 120 ms
 * after the title.
 */
const entrances = [
  timelineEntrance('[data-part="title"]', [60, 400], { curve: arrive, dy: 12 }),
  timelineEntrance('[data-part="body"]', [180, 520], { curve: arrive, dy: 12 }),
];
/**
 * A list of its own, since only the last page has an element for "start"; on the others the
 * timeline would warn that it finds none.
 */
const lastEntrances = [
  ...entrances,
  timelineEntrance('[data-part="start"]', [2600, 3000], { curve: arrive, dy: 12 }),
];

interface IntroPageContentProps extends Pick<IntroPageProps, 'step' | 'onStart'> {
  readonly isCurrent: boolean;
  readonly children: ReactNode;
}

function IntroPageContent({ step, isCurrent, onStart, children }: IntroPageContentProps) {
  const text = useText();
  const type = useType();
  const title = useRef<HTMLHeadingElement>(null);
  const bodyId = useId();
  const [box, size] = useSize<HTMLDivElement>();
  const [said, saidSize] = useSize<HTMLDivElement>();
  const [start, startSize] = useSize<HTMLDivElement>();
  const content = useCues<HTMLDivElement>(onStart ? lastEntrances : entrances);
  // Hides the browser's global window within this function.
  const window = useWindowData();
  // Focus goes to the title of the page that has become current, so screen readers begin there and
  // key presses bubble up to the handler of the introduction. The effect runs after the section
  // has lost its inert, under which nothing can take focus.
  useEffect(() => {
    if (isCurrent) title.current!.focus({ preventScroll: true });
  }, [isCurrent]);
  // Undefined until the box and the words have been measured. The words are drawn without it,
  // because their height is needed to reckon it, while the scene waits. The button's height counts
  // with the words, and is 0 where there is no button.
  const room = size && saidSize && roomOn(size, saidSize.height + (startSize?.height ?? 0), window);
  const { title: titleKey, body, inScene } = words[step];
  const titleStyle = type.display(30, { height: 1.3, em: 0.08 });
  return (
    <div ref={box} className={styles.scroller} data-scrolls={room?.scrolls || undefined}>
      <div
        ref={content}
        className={styles.content}
        style={room && { paddingBlock: `${room.gaps.above}px ${room.gaps.below}px` }}
      >
        <div
          className={styles.scene}
          style={room && { ...room.scene, marginBlockEnd: room.gaps.between }}
          inert
          aria-hidden="true"
        >
          {room && (
            <div className={styles.canvas} style={{ scale: `${sceneScale(room.scene)}` }}>
              {children}
            </div>
          )}
        </div>
        <div className={styles.words}>
          <div ref={said} className={styles.said}>
            <h1
              ref={title}
              tabIndex={-1}
              className={styles.title}
              // Its words stay whole in a narrow window.
              style={atMost('13cqi', titleStyle)}
              aria-describedby={bodyId}
              data-part="title"
            >
              <Sentences>{text(titleKey)}</Sentences>
            </h1>
            <div id={bodyId}>
              <p className={styles.body} style={type.plain(14.5, { height: 1.8 })} data-part="body">
                {text(body)}
              </p>
              {inScene && <p className={readerStyles.forReaders}>{text(inScene)}</p>}
            </div>
          </div>
          {onStart && (
            <div ref={start} className={styles.start} data-part="start">
              <PrimaryButton label={text('onboardingEnter')} testId="intro-start" onTap={onStart} />
            </div>
          )}
        </div>
      </div>
    </div>
  );
}
