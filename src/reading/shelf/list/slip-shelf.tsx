/*
 * Lays out the month groups and draws the captions and slips near the scrolled view, along with a
 * focused slip that has left it. The measured width leads to a row plan, the plan to places, and
 * the places to the items within the seen span, which are then let in row by row. A drift runs
 * through all of this: the inner div is moved down by it and each item up by it. Slips that newer
 * ones push down can so keep their own translate while the whole moves.
 */
import { type CSSProperties, memo, type RefObject, useCallback, useMemo, useRef } from 'react';
import type { GregorianDate } from '#calendar/gregorian.ts';
import type { ShelfMonthGroup } from '#days/month-groups.ts';
import { isCastOn } from '#days/sign-time.ts';
import { useText } from '#l10n/use-text.tsx';
import { viewedSignId } from '#services/sign-viewer.ts';
import { useServices } from '#services/use-services.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import { useSize } from '#ui/layout/use-size.ts';
import { useMotionSettings } from '#ui/motion/activity.tsx';
import { useValue } from '#ui/use-value.ts';
import { ShelfSlip } from '../slip/shelf-slip.tsx';
import { useSlipLook } from '../slip/slip-picture.tsx';
import { neighbourOffsets } from './neighbour-offsets.ts';
import { itemsBetween, placeSlips, planRows, type ShelfForm } from './shelf-places.ts';
import styles from './slip-shelf.module.css';
import type { SlotEntrances } from './slot-entrances.ts';
import { useCaptions } from './use-captions.ts';
import { translateTo, useGlide, useGlidingHeight, useRearranging } from './use-glide.ts';
import { type ReadingPlace, useReadingPlace } from './use-reading-place.ts';
import { keyOf, useRowByRow } from './use-row-by-row.ts';
import { spanFrom, useSeenSpan } from './use-seen-span.ts';
import { useSlipFocus } from './use-slip-focus.ts';

interface SlipShelfProps {
  readonly groups: readonly ShelfMonthGroup[];
  readonly currentLunarYear: number;
  readonly today: GregorianDate;
  readonly readings: ScopeReadings;
  /** Another one means that what slips show may have changed. */
  readonly revision: number;
  /** Another one means that signs have come or gone. */
  readonly arrangement: number;
  /** Signs about which something was asked. */
  readonly askedIds: ReadonlySet<string>;
  readonly entrances: SlotEntrances;
  readonly form: ShelfForm;
  readonly scroller: HTMLElement | null;
  readonly readingPlace: RefObject<ReadingPlace | undefined>;
  /** The sign that is shown beside the shelf. */
  readonly selectedId?: string | undefined;
  readonly onOpen: (sign: SignResult) => void;
  readonly onWash: (sign: SignResult) => void;
}

/** The kept signs as slips in rows, the latest month first. Only those near the view are there. */
export const SlipShelf = memo(function SlipShelf(props: SlipShelfProps) {
  // The revision isn't read here: memo compares it, so another one is enough to draw the shelf
  // again with what readings hold by then.
  const { groups, currentLunarYear, today, form, scroller, arrangement } = props;
  const { readings, askedIds, entrances, selectedId, onOpen, onWash } = props;
  const text = useText();
  const [shelf, size] = useSize<HTMLElement>();
  // Stays 0 until the shelf has been measured.
  const width = size?.width ?? 0;
  const { active } = useMotionSettings();
  const look = useSlipLook();
  const { captionOf, heightOf, style } = useCaptions(currentLunarYear, width);
  const busySignIds = useValue(useServices().readings.busySignIds);
  const viewedId = useValue(viewedSignId);

  // The identity of the plan counts, not just its numbers: useReadingPlace scrolls back to the
  // kept sign whenever it gets another object.
  const rows = useMemo(() => planRows(form, width), [form, width]);
  // Needs a stable heightOf as well. useReadingPlace sets state while rendering when the places
  // are another object, so making them anew in each render would never settle.
  const places = useMemo(() => placeSlips(groups, rows, heightOf), [groups, rows, heightOf]);
  const focus = useSlipFocus(shelf, places);
  const kept = props.readingPlace;
  // When a row of 188 + 18 comes in above the kept sign, the drift grows by 206 and scrollTop
  // moves by as much, so the sign stays where it was on the screen.
  const drift = useReadingPlace({ scroller, shelf, places, rows, arrangement, kept });
  const hung = useRef<HTMLDivElement>(null);
  // The seen span is measured from the top of the drifted div, but places count from the top of
  // the shelf. With a drift of 206, a span from 0 to 1200 becomes 206 to 1406.
  const span = spanFrom(drift, useSeenSpan(scroller, hung));
  const isRearranging = useRearranging(arrangement);
  useGlidingHeight(shelf, { height: places.height, drift }, isRearranging);

  // Which slips step aside for the viewed one. Only its own month is looked at, because rows never
  // run on from one month into the next. Without a viewed sign on this shelf, or beside a detail,
  // there are no shifts and each slip gets 0.
  const shifts = useMemo(() => {
    const group = groups.find(({ signs }) => signs.some(({ id }) => id === viewedId));
    const givesWay = form !== 'besideDetail' && viewedId !== undefined && group;
    return givesWay ? neighbourOffsets(group.signs, viewedId, rows.perRow) : undefined;
  }, [groups, viewedId, form, rows]);

  // Holds the focus of the latest render, so that washByKey can reach it without depending on it.
  // The slips then get the same callback until onWash changes.
  const slipFocus = useRef(focus);
  slipFocus.current = focus;
  const washByKey = useCallback(
    (sign: SignResult) => {
      // Comes before onWash, while the places of the latest render are still the ones that focus
      // knows.
      slipFocus.current.passOnFrom(sign.id);
      onWash(sign);
    },
    [onWash],
  );

  // Nothing is drawn before the width is known, as the slips would have no width to hang at.
  const inView = width > 0 ? itemsBetween(places, span.top, span.bottom) : [];
  const { focused, hasFocus } = focus;
  // Items are compared by identity here and for the tab stop, so focused has to come from the same
  // places as those in view. A far slip is added only while the shelf has the focus, and before or
  // after the rest according to its top, which keeps the elements in reading order.
  const isFocusFar = focused !== undefined && !inView.includes(focused);
  // The focus stays where it is, however far away the shelf is scrolled.
  const wanted =
    !isFocusFar || !hasFocus
      ? inView
      : focused.top < span.top
        ? [focused, ...inView]
        : [...inView, focused];
  const items = useRowByRow(wanted, rows.perRow, span);
  // Chosen among the items drawn by now. If the focused slip isn't one of them, the first drawn
  // slip takes over, so that the Tab key can still reach the shelf.
  const tabStop =
    items.find((item) => item === focused) ?? items.find(({ kind }) => kind === 'slip');
  return (
    <section
      ref={shelf}
      className={styles.shelf}
      style={
        { height: places.height, '--entrances': active ? 'running' : 'paused' } as CSSProperties
      }
      aria-label={text('daybookTitle')}
      data-testid="slip-shelf"
      onFocus={focus.onFocus}
      onBlur={focus.onBlur}
      onKeyDown={focus.onKeyDown}
    >
      <div ref={hung} className={styles.hung} style={{ translate: `0 ${drift}px` }}>
        {items.map((item) =>
          item.kind === 'caption' ? (
            <MonthCaption
              key={keyOf(item)}
              y={item.top - drift}
              height={item.bottom - item.top}
              isRearranging={isRearranging}
              style={style}
              caption={captionOf(item.group)}
            />
          ) : (
            <ShelfSlip
              key={keyOf(item)}
              sign={item.sign}
              x={item.start}
              y={item.top - drift}
              width={rows.slip.width}
              height={rows.slip.height}
              month={item.month}
              index={item.index}
              isRearranging={isRearranging}
              entrances={entrances}
              readings={readings}
              records={readings.recordsOf(item.sign.id)}
              look={look}
              isToday={isCastOn(item.sign, today)}
              isAsked={askedIds.has(item.sign.id)}
              isFaded={!item.group.isCurrentMonth}
              isFocused={item.sign.id === selectedId}
              isBusy={busySignIds.has(item.sign.id)}
              isTabStop={item === tabStop}
              shift={shifts?.get(item.sign.id) ?? 0}
              onOpen={onOpen}
              onWash={washByKey}
            />
          ),
        )}
      </div>
    </section>
  );
});

interface MonthCaptionProps {
  /**
   * Counted within the drifted div, with the drift already taken off.
   */
  readonly y: number;
  readonly height: number;
  /**
   * A ref keeps its identity between renders, so its change alone doesn't get past memo; the glide
   * reads it in a layout effect.
   */
  readonly isRearranging: RefObject<boolean>;
  readonly style: CSSProperties;
  readonly caption: string;
}

const MonthCaption = memo(function MonthCaption(props: MonthCaptionProps) {
  const { y, height, isRearranging, style, caption } = props;
  const element = useRef<HTMLHeadingElement>(null);
  // Compares this y with the one before. A caption that moved by just the drift has the same y and
  // doesn't glide.
  useGlide(element, { x: 0, y }, isRearranging);
  return (
    <h2
      ref={element}
      className={styles.caption}
      style={{ ...style, height, translate: translateTo({ x: 0, y }) }}
    >
      {caption}
    </h2>
  );
});
