/*
 * Shows both faces of the current card side by side, with a title row above and the actions below,
 * and moves between the signs by drag, arrow key or an outside lead. Every such move ends in
 * pageTo, which springs the shared page value and then changes the current index. SidewaysPages
 * draws the distance between the two, so only one card is mounted while the page value runs on
 * smoothly from one index to the next.
 */
import {
  type ReactNode,
  useCallback,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { clamp } from '#base/numbers.ts';
import { logUsage } from '#base/usage-log.ts';
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import { hexagramShortTitle } from '#signs/tables/hexagram-meanings.ts';
import { ownKey } from '#ui/controls/own-key.ts';
import { trackDrag } from '#ui/gestures/track-drag.ts';
import { TopFade } from '#ui/layout/top-fade.tsx';
import { useIsRightToLeft } from '#ui/layout/use-direction.ts';
import { useSize } from '#ui/layout/use-size.ts';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { playPaperShuffleCue } from '#ui/sound/play-cues.ts';
import { CardShape } from '../sign-card/card-shape.ts';
import { SignPageCard } from '../sign-card/sign-page-card.tsx';
import { cardSize, wideCardWidth } from './full-sign-layout.ts';
import { type PagedCards, pageDrag } from './page-drag.ts';
import { SignActionBar } from './sign-action-bar.tsx';
import type { FormProps } from './sign-form.ts';
import { SignTitleRow } from './sign-title-row.tsx';
import { pageSpring } from './stage-motion.ts';
import { useArrival } from './use-arrival.ts';
import { useInviteAfterSeal } from './use-invite-after-seal.ts';
import { useLedViewer } from './use-led-viewer.ts';
import { useNoteOnPage } from './use-note-on-page.ts';
import { useSignCard } from './use-sign-card.ts';
import { useViewerRoute } from './viewer-route.tsx';
import styles from './wide-sign-view.module.css';

const gap = 40;
const barHeight = 72;
/** Both faces of a card fill a lower window, and what can be done with it lies over them. */
const lowWindow = 480;

/** Both faces of a card side by side, on a page that scrolls where it must. */
export function WideSignView(props: FormProps) {
  const { signs, readings, state, layout, source = 'home', onChanged } = props;
  const { current, setCurrent, faceOf } = state;
  const { sound } = useServices();
  const text = useText();
  const route = useViewerRoute();
  // Sign of the reading direction: 1 where the next card lies to the right, -1 where it lies to
  // the left.
  const way = useIsRightToLeft() ? -1 : 1;
  const { padding, keyboardHeight } = useWindowData();
  const [ref, size] = useSize<HTMLDivElement>();
  // Needs a current index within signs; an empty list would leave nothing to show.
  const sign = signs[current]!;
  // biome-ignore lint/correctness/useExhaustiveDependencies: each card that comes into view counts
  useEffect(() => logUsage('sign_view', { face: 'back', source }), [source, sign.id]);

  // Until the view has been measured, the size of the device stands in, so the first render
  // already has a scale.
  const given = size ?? layout.device.size;
  const width = wideCardWidth(layout, given, barHeight);
  const scale = width / cardSize.width;
  const own = useSignCard({ sign, readings, faceOf, source, restScale: scale, onChanged });
  const { face } = own;
  const scroller = useRef<HTMLDivElement>(null);
  useNoteOnPage(scroller, face);
  // Outside a viewer route there is no opening to wait for, so the phase counts as settled.
  useArrival(props, route?.phase ?? 'settled', own);
  // One shape lives as long as the view and is handed to each card in turn; only its scale is
  // updated.
  const shape = useMemo(() => new CardShape(), []);
  useEffect(() => shape.set({ scale }), [shape, scale]);

  // Starts at the card first shown and is created once; later changes of current reach it only
  // through the spring in pageTo.
  const [page] = useState(() => new AnimatedValue({ ...pageSpring, value: current }));
  const pageTo = useCallback(
    (wanted: number, velocity?: number) => {
      // An open note holds its card in place. Otherwise the index stays within the list: with five
      // signs, a wish for 5 gives 4.
      const next = face.noteIsOpen ? current : clamp(wanted, 0, signs.length - 1);
      // The spring runs even when the card stays the same, since a drag that was too short must
      // bring the page back to rest.
      void page.springTo(next, { instant: prefersReducedMotion(), velocity });
      if (next === current) return;
      playPaperShuffleCue(sound);
      setCurrent(next);
    },
    [signs, current, face, sound, page, setCurrent],
  );

  function press(event: React.KeyboardEvent): void {
    // In right-to-left layouts the arrows swap: way is -1, so ArrowLeft gives 1 and leads to the
    // next sign. Other keys give undefined and pass through.
    const step = { ArrowRight: way, ArrowLeft: -way }[ownKey(event)];
    // In a note the arrow keys belong to the text cursor.
    if (!step || (event.target as Element).closest('textarea')) return;
    event.preventDefault();
    pageTo(current + step);
  }

  useLedViewer(signs, pageTo);
  const invite = useInviteAfterSeal({ signId: sign.id, face, isSideBySide: true });

  // In a low window the action bar is hidden while a note is open, because there it lies over the
  // card.
  const isLow = given.height < lowWindow;
  const top = Math.max(padding.top, 20);
  const position = text('positionCaption', {
    label: hexagramShortTitle(text, sign.reading.primary),
    position: current + 1,
    total: signs.length,
  });
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the keys of the card inside
    <div
      ref={ref}
      className={styles.view}
      data-leaving={route?.phase === 'leaving' || undefined}
      onKeyDown={press}
    >
      <div
        className={styles.title}
        style={{ top, left: padding.left + 32, right: padding.right + 24 }}
      >
        <SignTitleRow
          sign={sign}
          index={current}
          count={signs.length}
          onClose={() => {
            face.closeNotePanel();
            route?.layer.dismiss();
          }}
        />
      </div>
      <div
        ref={scroller}
        className={styles.scroller}
        style={{
          top: top + 48,
          left: padding.left,
          right: padding.right,
          bottom: keyboardHeight,
          paddingBottom: Math.max(padding.bottom, 20),
        }}
        data-low={isLow || undefined}
        data-testid="wide-sign-scroll"
      >
        <TopFade />
        <SidewaysPages
          page={page}
          current={current}
          count={signs.length}
          way={way}
          pagePixels={given.width}
          onPage={pageTo}
        >
          <section
            className={styles.cards}
            style={{ width: 2 * width + gap * scale, height: cardSize.height * scale }}
            // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys page from here
            tabIndex={0}
            aria-label={position}
            data-first-focus
          >
            <div className={styles.scaled} style={{ scale: `${scale}` }}>
              <SignPageCard key={sign.id} {...own.cardProps(sign)} shape={shape} sideBySide />
            </div>
          </section>
        </SidewaysPages>
        <div className={styles.invite}>{invite}</div>
        <div
          className={styles.bar}
          style={{ width: 2 * width + gap }}
          hidden={isLow && face.noteIsOpen}
        >
          <SignActionBar {...own.barProps} />
        </div>
      </div>
    </div>
  );
}

interface SidewaysPagesProps extends PagedCards {
  readonly children: ReactNode;
}

/** To the side the card follows the finger, and another comes; up and down the page scrolls. */
function SidewaysPages({ children, ...cards }: SidewaysPagesProps) {
  const ref = useRef<HTMLDivElement>(null);
  // The drag is attached once, on mount; this ref lets it read the current index, count and page
  // size of the last render.
  const latest = useRef(cards);
  latest.current = cards;
  const { page, current, way, pagePixels } = cards;
  useEffect(() => {
    const paging = pageDrag(() => latest.current);
    return trackDrag(ref.current!, {
      // Only a mostly sideways movement is taken, which leaves vertical ones to the scrolling page
      // and drags in a note to its text.
      accept: ({ x, y }, { target }) => Math.abs(x) > Math.abs(y) && !target.closest('textarea'),
      onStart: paging.start,
      onMove: ({ x }) => paging.move(x),
      onEnd: ({ velocity, dragged }) => dragged && paging.end(velocity.x),
    });
  }, []);
  // Runs before the browser paints, so a card that has just become current is not seen for a frame
  // at the old card's place.
  useLayoutEffect(() => {
    const draw = () => {
      const { style } = ref.current!;
      // With current 2, page value 1.75 and a page 800 pixels wide, the card stands 200 pixels to
      // the right at opacity 0.75. When current goes from 2 to 3 while the value is still 2, the
      // new card starts one whole page away, invisible, and comes in with the spring.
      const away = current - page.value;
      // At rest the inline styles are cleared rather than set to zero and one.
      style.translate = away === 0 ? '' : `${away * way * pagePixels}px`;
      style.opacity = away === 0 ? '' : `${1 - Math.min(1, Math.abs(away))}`;
    };
    draw();
    return page.listen(draw);
  }, [page, current, way, pagePixels]);
  return (
    <div ref={ref} className={styles.pages}>
      {children}
    </div>
  );
}
