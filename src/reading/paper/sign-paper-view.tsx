/*
 * Shows the reading of one sign as a scrolling page with a side pane, and takes the reader to a
 * line or a section on request. The scrolling element arrives through a ref callback and is kept
 * in state; the gliding scroll and the current section are both derived from it. A jump to a line
 * glides, moves the focus, pulses the line and then offers a way back, while a jump to a section
 * only glides and moves the focus. A parent that passes `paperRef` is handed the same scroll and
 * line jump.
 */
import { type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import { ValueNotifier } from '#base/notifier.ts';
import { logFeatureUse } from '#base/usage-log.ts';
import type { FixedMessageKey } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import type { SignPaperArgs } from '#services/sign-paper-args.ts';
import { openSignViewer, pageViewerTo } from '#services/sign-viewer.ts';
import { useCardReadings } from '#services/use-card-readings.ts';
import { useServices } from '#services/use-services.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { DeepReadingPage } from '../deep/deep-reading-page.tsx';
import type { PaperSection } from '../deep/paper-section.tsx';
import { PaperPage, useWayBack } from './paper-page.tsx';
import { PaperScroll } from './paper-scroll.ts';
import { ReadingPane } from './reading-pane.tsx';
import { useCurrentSection } from './use-current-section.ts';

/**
 * Typed as a full record, so a section added to `PaperSection` doesn't compile until it has a
 * title here.
 */
const sectionTitles: Readonly<Record<PaperSection, FixedMessageKey>> = {
  time_place: 'timeAndPlaceTitle',
  you: 'castYouLabel',
  today: 'threeForToday',
  ask: 'askAction',
};

/** A line that was asked for comes to rest a little above the middle. */
const lineShare = 31 / 71;

/** Who listens goes on where the others look. */
export function readOnFrom(element: HTMLElement): void {
  // A tabIndex of -1 makes a plain heading or row focusable from script without adding it to the
  // Tab order. `preventScroll` keeps the browser from jumping away from where the glide came to
  // rest.
  element.tabIndex = -1;
  element.focus({ preventScroll: true });
}

/** An open paper, for who has put something of their own on it. */
export interface OpenPaper {
  readonly scroll: PaperScroll;
  readonly showLine: (line: number) => void;
}

interface SignPaperViewProps extends SignPaperArgs {
  /**
   * Called with undefined when the paper goes, and also when this callback changes. Pass a stable
   * function, or it is called anew after every render.
   */
  readonly paperRef?: (paper: OpenPaper | undefined) => void;
  /** What is asked and answered about the sign, as a `Section` of the paper. */
  readonly answers?: ReactNode;
  readonly shade?: ReactNode;
  readonly foot?: ReactNode;
  readonly onMore?: () => void;
}

/** The paper of one sign, and where on it the reader is. */
export function SignPaperView(props: SignPaperViewProps) {
  const { sign, source = 'home', anchor = 'read', readings: given } = props;
  const { answers, shade, foot, onMore, paperRef } = props;
  const services = useServices();
  const text = useText();
  const layer = useLayer();
  // Fixed on the first render: the readings the paper was opened with stay in use even if the
  // current ones change later.
  const [opened] = useState(() => given ?? services.readings.current);
  const readings = useCardReadings(sign.id, opened);
  const [pulse] = useState(() => new ValueNotifier<number | undefined>(undefined));
  const [scroller, setScroller] = useState<HTMLDivElement | null>(null);
  const wayBack = useWayBack();
  const section = useCurrentSection(scroller, { source, anchor });
  const scroll = usePaperScroll(scroller);

  async function showLine(line: number): Promise<void> {
    const row = scroller?.querySelector<HTMLElement>(`[data-paper-line="${line}"]`);
    if (!scroll || !row) return;
    const before = scroll.element.scrollTop;
    // In a scroller 710 px high the offset is 710 * 31 / 71 = 310 px, where the middle would be
    // 355.
    await scroll.glideToElement(row, scroll.element.clientHeight * lineShare);
    readOnFrom(row);
    // Going through undefined makes the next assignment a change of value even when the same line
    // is asked for twice in a row.
    pulse.value = undefined;
    pulse.value = line;
    wayBack.offer(() => void scroll.glideTo(before));
  }

  async function showSection(name: PaperSection | undefined): Promise<void> {
    // No name stands for the top of the paper: the focus goes to the h1, but the scroll goes to 0
    // and not to where the h1 begins.
    const place = name ? `[data-paper-section="${name}"] h2` : 'h1';
    const title = scroller?.querySelector<HTMLElement>(place);
    if (!scroll || !title) return;
    if (name) await scroll.glideToElement(title, 0);
    else await scroll.glideTo(0);
    readOnFrom(title);
  }

  // `showLine` is made anew in each render and closes over that render's scroller. The ref lets
  // the object given to `paperRef` reach the newest one without the effect running again.
  const latest = useRef(showLine);
  latest.current = showLine;
  useLayoutEffect(() => {
    if (!scroll || !paperRef) return;
    paperRef({ scroll, showLine: (line) => void latest.current(line) });
    return () => paperRef(undefined);
  }, [scroll, paperRef]);

  async function openRelated(related: SignResult): Promise<void> {
    // The next sign waits until this layer's result has settled. A new viewer is opened only when
    // `pageViewerTo` doesn't report success.
    layer?.dismiss();
    await layer?.result;
    if (!pageViewerTo(related.id)) await openSignViewer(related, { signs: [related], source });
  }

  function backToSign(): void {
    logFeatureUse('ask_view_sign', 'open');
    layer?.dismiss();
  }

  return (
    <PaperPage
      title={text('commentaryTitle')}
      section={section && text(sectionTitles[section])}
      scrollerRef={setScroller}
      onBack={backToSign}
      onMore={onMore}
      onWayBack={wayBack.take}
      shade={shade}
      foot={foot}
      readingPane={
        <ReadingPane
          sign={sign}
          titles={sectionTitles}
          section={section}
          hasAnswers={answers !== undefined}
          onLine={(line) => void showLine(line)}
          onSection={(name) => void showSection(name)}
          onClose={backToSign}
        />
      }
    >
      <DeepReadingPage
        sign={sign}
        readings={readings}
        pulse={pulse}
        onOpenRelated={(related) => void openRelated(related)}
      />
      {answers}
    </PaperPage>
  );
}

/**
 * Undefined on the first render, as the object is made in a layout effect once the element exists.
 * A new element gets its own object, and the one before it is stopped.
 */
function usePaperScroll(scroller: HTMLElement | null): PaperScroll | undefined {
  const [scroll, setScroll] = useState<PaperScroll>();
  useLayoutEffect(() => {
    if (!scroller) return;
    const own = new PaperScroll(scroller);
    setScroll(own);
    return () => own.stop();
  }, [scroller]);
  return scroll;
}
