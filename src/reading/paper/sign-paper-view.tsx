import { type ReactNode, useState } from 'react';
import { ValueNotifier } from '#base/notifier.ts';
import type { FixedMessageKey } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import type { SignPaperArgs } from '#services/sign-paper-args.ts';
import { openSignViewer, pageViewerTo } from '#services/sign-viewer.ts';
import { useServices } from '#services/use-services.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { easeInOut } from '#ui/motion/curves.ts';
import { glideScroll } from '#ui/motion/glide-scroll.ts';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { DeepReadingPage } from '../deep/deep-reading-page.tsx';
import type { PaperSection } from '../deep/paper-section.tsx';
import { PaperPage, useWayBack } from './paper-page.tsx';
import { ReadingPane } from './reading-pane.tsx';
import { useCurrentSection } from './use-current-section.ts';
import { useReadingPlace } from './use-reading-place.ts';

const sectionTitles: Readonly<Record<PaperSection, FixedMessageKey>> = {
  time_place: 'timeAndPlaceTitle',
  you: 'castYouLabel',
  today: 'threeForToday',
};

const glide = { durationMs: 400, curve: easeInOut };
/** A line that was asked for comes to rest a little above the middle. */
const lineShare = 31 / 71;

const topOf = (element: Element, scroller: HTMLElement): number =>
  scroller.scrollTop + element.getBoundingClientRect().top - scroller.getBoundingClientRect().top;

/** Who listens goes on where the others look. */
function readOnFrom(element: HTMLElement): void {
  element.tabIndex = -1;
  element.focus({ preventScroll: true });
}

interface SignPaperViewProps extends SignPaperArgs {
  /** What is asked and answered about the sign; it can lead to one of the lines. */
  readonly answers?: (showLine: (line: number) => void) => ReactNode;
}

/** The paper of one sign, and where on it the reader is. */
export function SignPaperView(props: SignPaperViewProps) {
  const { sign, source = 'home', readings: given, answers } = props;
  const services = useServices();
  const text = useText();
  const layer = useLayer();
  // Whoever signs in or out meanwhile: what is done here belongs to these.
  const [readings] = useState(() => given ?? services.readings.current);
  const [pulse] = useState(() => new ValueNotifier<number | undefined>(undefined));
  const [scroller, setScroller] = useState<HTMLDivElement | null>(null);
  const wayBack = useWayBack();
  const section = useCurrentSection(scroller, source);
  useReadingPlace(scroller);

  async function showLine(line: number): Promise<void> {
    const row = scroller?.querySelector<HTMLElement>(`[data-paper-line="${line}"]`);
    if (!scroller || !row) return;
    const before = scroller.scrollTop;
    await glideScroll(scroller, topOf(row, scroller) - scroller.clientHeight * lineShare, glide);
    readOnFrom(row);
    pulse.value = undefined;
    pulse.value = line;
    wayBack.offer(() => void glideScroll(scroller, before, glide));
  }

  async function showSection(name: PaperSection | undefined): Promise<void> {
    const place = name ? `[data-paper-section="${name}"] h2` : 'h1';
    const title = scroller?.querySelector<HTMLElement>(place);
    if (!scroller || !title) return;
    await glideScroll(scroller, name ? topOf(title, scroller) : 0, glide);
    readOnFrom(title);
  }

  async function openRelated(related: SignResult): Promise<void> {
    layer?.dismiss();
    await layer?.result;
    if (!pageViewerTo(related.id)) await openSignViewer(related, { signs: [related], source });
  }

  return (
    <PaperPage
      title={text('commentaryTitle')}
      section={section && text(sectionTitles[section])}
      scrollerRef={setScroller}
      onWayBack={wayBack.take}
      readingPane={
        <ReadingPane
          sign={sign}
          titles={sectionTitles}
          section={section}
          onLine={(line) => void showLine(line)}
          onSection={(name) => void showSection(name)}
          onClose={() => layer?.dismiss()}
        />
      }
    >
      <DeepReadingPage
        sign={sign}
        readings={readings}
        pulse={pulse}
        onOpenRelated={(related) => void openRelated(related)}
      />
      {answers?.((line) => void showLine(line))}
    </PaperPage>
  );
}
