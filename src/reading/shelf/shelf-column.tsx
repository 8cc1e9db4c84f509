/*
 * Draws the scrolling column of the shelf: header, filter chips, hits, slips, and the texts that
 * stand in when there is nothing to list. Lists and caption come from what `find` has as `shown`,
 * while the search field and the chips are given `wanted`, which holds what was asked for. A
 * tapped slip goes out through onTap and a hit through onOpen, so the parent decides what either
 * leads to. Slips that are being washed are drawn by LiftedSlips after the column, with a face
 * worked out as in the shelf.
 */
import { type RefObject, startTransition, useCallback, useEffect, useMemo, useState } from 'react';
import { lunarDateIfKnown } from '#calendar/lunar-date.ts';
import { groupSignsByLunarMonth } from '#days/month-groups.ts';
import { isCastOn } from '#days/sign-time.ts';
import { useText } from '#l10n/use-text.tsx';
import type { SignViewerOptions } from '#services/sign-viewer-args.ts';
import { useTabScroller } from '#services/tab-page.tsx';
import { useAskSummaries } from '#services/use-ask-summaries.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { classNames } from '#ui/controls/class-names.ts';
import { useType } from '#ui/controls/use-type.ts';
import { useMotionSettings } from '#ui/motion/activity.tsx';
import { SpokenStatus } from '#ui/text/spoken-status.tsx';
import { ShelfFilterChips } from './find/filter-chips.tsx';
import { HitRow } from './find/hit-row.tsx';
import {
  filterChoicesFor,
  isFiltering,
  noMatchText,
  normalizedQuery,
} from './find/shelf-filter.ts';
import { ShelfHeader } from './find/shelf-header.tsx';
import type { SignHit } from './find/shelf-result.ts';
import type { ShelfFind } from './find/use-shelf-find.ts';
import { InviteToCast } from './invite-to-cast.tsx';
import type { ShelfForm } from './list/shelf-places.ts';
import { SlipShelf } from './list/slip-shelf.tsx';
import { SlotEntrances } from './list/slot-entrances.ts';
import type { ReadingPlace } from './list/use-reading-place.ts';
import { shelfCaption } from './shelf-caption.ts';
import styles from './shelf-column.module.css';
import { slipFaceOf } from './slip/slip-face.ts';
import { useSlipLook } from './slip/slip-picture.tsx';
import type { KeptSigns } from './use-kept-signs.ts';
import { LiftedSlips } from './wash/lifted-slip.tsx';
import type { LiftedSlip } from './wash/shelf-wash.ts';
import { useShelfWash } from './wash/use-shelf-wash.ts';

interface ShelfColumnProps {
  readonly kept: KeptSigns;
  readonly find: ShelfFind;
  readonly form: ShelfForm;
  readonly readingPlace: RefObject<ReadingPlace | undefined>;
  readonly selectedId?: string | undefined;
  /** Below the sign that is shown, and not beside it. */
  readonly isStacked?: boolean;
  readonly onTap: (sign: SignResult) => void;
  /**
   * Takes options because a hit opens at its note or message, whereas a tapped slip hands over
   * nothing but its sign.
   */
  readonly onOpen: (sign: SignResult, options: SignViewerOptions) => void;
}

/** Below this many, a wide page has room for an invitation. */
const fewSigns = 8;

/** The shelf with its title, its filters and all that was found. */
export function ShelfColumn(props: ShelfColumnProps) {
  const { kept, find, form, selectedId, isStacked, onTap, onOpen } = props;
  const { readings, signs, today, revision, arrangement } = kept;
  const { shown, wanted, choose, isSearching, isFading } = find;
  const text = useText();
  const type = useType();
  const look = useSlipLook();
  const [scroller, setScroller] = useScroller();
  // The element is kept as state and not in a ref, so that setting it renders again and
  // useShelfWash gets the element instead of null.
  const [list, setList] = useState<HTMLDivElement | null>(null);
  const { wash, washByKey } = useShelfWash(list, kept);
  const entrances = useEntrances(kept, find);
  const askedIds = useAskedIds();

  // A day without a known lunar date lends its own numbers, as a month that isn't a leap month, so
  // that the grouping and the current year have something to go by.
  const todayLunar = useMemo(
    () => lunarDateIfKnown(today) ?? { ...today, isLeapMonth: false },
    [today],
  );
  const groups = useMemo(
    () => groupSignsByLunarMonth(shown.signs, todayLunar),
    [shown.signs, todayLunar],
  );
  // Taken from all kept signs and not from the shown ones, so that choosing a filter doesn't take
  // the other choices away.
  const choices = useMemo(() => filterChoicesFor(signs), [signs]);
  const query = normalizedQuery(shown.filter.query);
  // A shelf without signs counts as empty only while no filter is on. With one on, the chips stay
  // and the text for no match is shown instead of the invitation.
  const isEmpty = signs.length === 0 && !isFiltering(shown.filter);

  const caption = shelfCaption(text, { readings, signs, shown });
  // Signs and hits are counted together: a search that finds a note but no slip still has found
  // something.
  const isNothingFound = shown.signs.length + shown.hits.length === 0;
  // This is read out while a filter is on, and the same text is shown below the chips when nothing
  // was found.
  const found = isNothingFound ? noMatchText(text, shown.filter) : caption;

  // A hit in a note opens the sign with its back to the front; any other hit opens the questions
  // at the message that was found. The callback stays the same while onOpen does, so the rows
  // aren't handed a new one by each render.
  const openHit = useCallback(
    ({ hit, sign }: SignHit) =>
      onOpen(
        sign,
        hit.kind === 'note'
          ? { flies: false, face: 'back' }
          : { flies: false, asks: { messageId: hit.recordId } },
      ),
    [onOpen],
  );
  // Built from the same inputs as the face in the slot, so that the lifted copy looks like the
  // slip it was taken from.
  const faceOf = ({ sign }: LiftedSlip) =>
    slipFaceOf(sign, {
      readings,
      text,
      isToday: isCastOn(sign, today),
      isAsked: askedIds.has(sign.id),
    });
  // A sign is found in its group by identity and not by id, so it has to be the same object that
  // the groups were made from.
  const isFaded = ({ sign }: LiftedSlip) =>
    !groups.some((group) => group.isCurrentMonth && group.signs.includes(sign));

  return (
    <div ref={setScroller} className={styles.scroller}>
      <div
        className={styles.column}
        data-in-pane={(form === 'besideDetail' && !isStacked) || undefined}
      >
        <SpokenStatus>{isFiltering(shown.filter) ? found : undefined}</SpokenStatus>
        <ShelfHeader
          caption={caption}
          isSearching={isSearching}
          canSearch={!isEmpty}
          typedBefore={wanted.query}
          onSearchingChange={find.setSearching}
          // The next letter needn't wait for what this one finds.
          onQuery={(typed) => startTransition(() => choose({ query: typed }))}
        />
        {isEmpty && <InviteToCast />}
        {!isEmpty && (
          <div className={styles.chips} inert={isSearching || query !== ''}>
            <ShelfFilterChips {...choices} chosen={wanted} onChoose={choose} />
          </div>
        )}
        <div
          ref={setList}
          className={classNames(styles.list, isFading && styles.fading)}
          data-testid="shelf-results"
        >
          {shown.hits.length > 0 && (
            <ul className={styles.hits}>
              {shown.hits.map((found, place) => (
                <HitRow
                  key={`${found.sign.id} ${place}`}
                  found={found}
                  query={query}
                  place={place}
                  onOpen={openHit}
                />
              ))}
            </ul>
          )}
          {shown.signs.length > 0 && (
            <SlipShelf
              groups={groups}
              currentLunarYear={todayLunar.year}
              today={today}
              readings={readings}
              revision={revision}
              arrangement={arrangement}
              askedIds={askedIds}
              entrances={entrances}
              form={form}
              scroller={scroller}
              readingPlace={props.readingPlace}
              selectedId={selectedId}
              onOpen={onTap}
              onWash={washByKey}
            />
          )}
          {!isEmpty && isNothingFound && (
            <p
              className={styles.noMatch}
              style={type.plain(13, { height: 1.5 })}
              data-testid="shelf-no-match"
            >
              {found}
            </p>
          )}
          {form === 'besideDetail' &&
            !isFiltering(shown.filter) &&
            !isEmpty &&
            signs.length < fewSigns && <InviteToCast brief />}
        </div>
      </div>
      <LiftedSlips wash={wash} faceOf={faceOf} isFaded={isFaded} look={look} />
    </div>
  );
}

/** The column scrolls by itself, and the shell hears of it. */
function useScroller() {
  // State again, because SlipShelf needs a render once the element is there. After the first
  // render it is still null.
  const [scroller, setScroller] = useState<HTMLDivElement | null>(null);
  const register = useTabScroller();
  // React calls a changed ref callback with null and then with the element again. A new function
  // for each render would therefore sign the scroller off and on every time.
  const ref = useCallback(
    (element: HTMLDivElement | null) => {
      // Both hear of the null on unmounting, too, so that neither keeps an element that is gone.
      setScroller(element);
      register(element);
    },
    [register],
  );
  return [scroller, ref] as const;
}

/** A question that is only being written leaves no mark. */
function useAskedIds(): ReadonlySet<string> {
  const summaries = useAskSummaries();
  // The set stays the same object until the summaries change, which spares whatever compares it by
  // identity.
  return useMemo(() => {
    // A summary with a questionCount of 0 is dropped here; with 1 or more its sign gets the mark.
    const asked = [...summaries.values()].filter(({ questionCount }) => questionCount > 0);
    return new Set(asked.map(({ signId }) => signId));
  }, [summaries]);
}

/**
 * One SlotEntrances serves the column for as long as it is mounted. Fresh signs are announced to
 * it during the render, before the slips below mount and ask for their entrance.
 */
function useEntrances({ fresh }: KeptSigns, { shown }: ShelfFind): SlotEntrances {
  const { active } = useMotionSettings();
  const [entrances] = useState(() => new SlotEntrances());
  // This can't wait for an effect: ShelfSlip asks in its first render, and effects run after that.
  entrances.expect(fresh);
  // biome-ignore lint/correctness/useExhaustiveDependencies: what a filter brings comes in, too
  useEffect(() => {
    // Runs after the slips have been drawn, and again when another filter is shown or motion
    // becomes active. While motion isn't active, nothing is opened.
    if (active) entrances.open();
  }, [entrances, active, shown.filter]);
  return entrances;
}
