import { useCallback, useEffect, useMemo, useState } from 'react';
import { lunarDateFromGregorian } from '#calendar/lunar-date.ts';
import type { SignResult } from '#casting/engine/sign-result.ts';
import { useText } from '#l10n/use-text.tsx';
import { openSignViewer, type SignViewerOptions } from '#services/sign-viewer.ts';
import { useTabScroller } from '#services/tab-page.tsx';
import { useServices } from '#services/use-services.ts';
import { classNames } from '#ui/controls/class-names.ts';
import { useType } from '#ui/controls/use-type.ts';
import { windowSizeClassOf } from '#ui/layout/device-layout.ts';
import { useDeviceLayout } from '#ui/layout/use-device-layout.tsx';
import { useMotionSettings } from '#ui/motion/activity.tsx';
import { groupSignsByLunarMonth } from '../model/month-groups.ts';
import { ShelfFilterChips } from './find/filter-chips.tsx';
import { HitRow } from './find/hit-row.tsx';
import { filterChoicesFor, noMatchText, normalizedQuery } from './find/shelf-filter.ts';
import { ShelfHeader } from './find/shelf-header.tsx';
import type { SignHit } from './find/shelf-result.ts';
import { useShelfFind } from './find/use-shelf-find.ts';
import type { ShelfForm } from './list/shelf-places.ts';
import { SlipShelf } from './list/slip-shelf.tsx';
import { SlotEntrances } from './list/slot-entrances.ts';
import styles from './shelf.module.css';
import { shelfCaption } from './shelf-caption.ts';
import { useKeptSigns } from './use-kept-signs.ts';

/** Every kept sign as a slip of paper, by lunar month. */
export default function ShelfPage() {
  const services = useServices();
  const text = useText();
  const type = useType();
  const device = useDeviceLayout();
  const { active } = useMotionSettings();
  const kept = useKeptSigns();
  const { readings, signs, today, arrangement, fresh } = kept;
  const revision = `${services.readings.repository.store.revision.value}`;
  const find = useShelfFind(kept, revision);
  const { shown, wanted, choose, isFading } = find;
  const [isSearching, setSearching] = useState(false);

  const [scroller, setScroller] = useState<HTMLDivElement | null>(null);
  const registerScroller = useTabScroller();
  const scrollerRef = useCallback(
    (element: HTMLDivElement | null) => {
      setScroller(element);
      registerScroller(element);
    },
    [registerScroller],
  );

  const [entrances] = useState(() => new SlotEntrances());
  entrances.expect(fresh);
  // biome-ignore lint/correctness/useExhaustiveDependencies: others are shown after a filter
  useEffect(() => {
    if (active) entrances.open();
  }, [entrances, active, shown.filter]);

  const todayLunar = useMemo(
    () => lunarDateFromGregorian(today.year, today.month, today.day),
    [today],
  );
  const groups = useMemo(
    () => groupSignsByLunarMonth(shown.signs, todayLunar),
    [shown.signs, todayLunar],
  );
  const choices = useMemo(() => filterChoicesFor(signs), [signs]);
  const form: ShelfForm = windowSizeClassOf(device) === 'compact' ? 'phone' : 'wide';

  const open = useCallback(
    (sign: SignResult, options: SignViewerOptions = {}) =>
      void openSignViewer(sign, { signs, source: 'shelf', ...options }),
    [signs],
  );
  const openHit = ({ hit, sign }: SignHit) =>
    open(sign, { flies: false, face: hit.kind === 'note' ? 'back' : 'front' });
  const wash = useCallback((_: SignResult) => {}, []);

  const query = normalizedQuery(shown.filter.query);
  const isNarrow = !isSearching && query === '';
  return (
    <div ref={scrollerRef} className={styles.scroller}>
      <div className={styles.page}>
        <ShelfHeader
          caption={shelfCaption(text, { signs, shown })}
          isSearching={isSearching}
          onSearchingChange={setSearching}
          onQuery={(typed) => choose({ query: typed })}
        />
        {isNarrow && <ShelfFilterChips {...choices} chosen={wanted} onChoose={choose} />}
        <div className={classNames(styles.list, isFading && styles.fading)}>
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
              entrances={entrances}
              form={form}
              scroller={scroller}
              onOpen={open}
              onWash={wash}
            />
          )}
          {shown.signs.length + shown.hits.length === 0 && (
            <p
              className={styles.noMatch}
              style={type.plain(13, { height: 1.5 })}
              data-testid="shelf-no-match"
            >
              {noMatchText(text, shown.filter)}
            </p>
          )}
        </div>
      </div>
    </div>
  );
}
