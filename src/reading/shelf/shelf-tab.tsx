/*
 * Puts the shelf on its page and decides how much of it fits there. ShelfTab gives the shelf a key
 * that changes when an account is left, and with it goes all state below. Shelf gets the signs and
 * the search, picks a form from the window, and shows either the column alone or the column with
 * the chosen sign in a second pane. Taps open the viewer in the first case and select in the
 * second; links open the viewer in both.
 */
import { useCallback, useRef, useState } from 'react';
import { openSignViewer } from '#services/sign-viewer.ts';
import type { SignViewerOptions } from '#services/sign-viewer-args.ts';
import { useArrivingLink } from '#services/tab-page.tsx';
import { useServices } from '#services/use-services.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { guestScope } from '#store/records/user-scope.ts';
import { AdaptiveSplit } from '#ui/layout/adaptive-split.tsx';
import { windowSizeClassOf } from '#ui/layout/device-layout.ts';
import {
  useDeviceLayout,
  useIsTabletopPosture,
  useIsWideLandscapeView,
} from '#ui/layout/use-device-layout.tsx';
import { useValue } from '#ui/use-value.ts';
import { SignDetailPane } from '../card/viewer/sign-detail-pane.tsx';
import { useShelfFind } from './find/use-shelf-find.ts';
import type { ShelfForm } from './list/shelf-places.ts';
import type { ReadingPlace } from './list/use-reading-place.ts';
import { ShelfColumn } from './shelf-column.tsx';
import { useKeptSigns } from './use-kept-signs.ts';
import { useShelfVisit } from './use-shelf-visit.ts';

/** What an account has looked for leaves with it; a guest's words stay for whoever signs in. */
export function ShelfTab() {
  const scope = useValue(useServices().settings.scopeNotifier);
  const [reader, setReader] = useState({ scope, number: 0 });
  // Setting state while rendering makes React start this component over before its children are
  // drawn, so no shelf appears under the wrong key. From guest to an account the number stays, say
  // 0, and the search lives on; from the account to guest, or to another account, it becomes 1 and
  // the shelf starts anew.
  if (scope !== reader.scope)
    setReader({ scope, number: reader.number + (reader.scope === guestScope ? 0 : 1) });
  return <Shelf key={reader.number} />;
}

/** Every kept sign as a slip of paper, by lunar month; a wide window shows one beside them. */
function Shelf() {
  const kept = useKeptSigns();
  const find = useShelfFind(kept);
  useShelfVisit(kept);

  const { signs } = kept;
  const offered = useShelfForm();
  // An empty shelf has the whole page for its invitation.
  const form = offered === 'besideDetail' && signs.length === 0 ? 'wide' : offered;
  const isTabletop = useIsTabletopPosture();
  // Held up here because the column is mounted anew when the form moves it in or out of the split,
  // and the place has to outlast that.
  const readingPlace = useRef<ReadingPlace>(undefined);
  const [selectedId, setSelectedId] = useState<string>();
  // Another function would have every slip drawn anew.
  const latest = useRef(signs);
  // Set by each render, so that the unchanging `open` still hands the viewer the signs of the
  // latest one.
  latest.current = signs;
  // The options come last and so win over the defaults: a link brings its own signs and source.
  const open = useCallback(
    (sign: SignResult, options: SignViewerOptions = {}) =>
      void openSignViewer(sign, { signs: latest.current, source: 'shelf', ...options }),
    [],
  );
  useArrivingLink((link) => {
    if (link.kind !== 'sign') return;
    const sign = signs.find(({ id }) => id === link.sign);
    const { shown } = find;
    if (!sign) return;
    // The viewer gets the filtered list only if the linked sign is in it. Otherwise it gets all
    // signs, since a list without the opened sign would have no place for it.
    const list = shown.signs.includes(sign) ? shown.signs : signs;
    const asks = link.ask ? { messageId: link.m } : undefined;
    open(sign, { signs: list, source: 'deeplink', asks });
  });
  const select = useCallback((sign: SignResult) => setSelectedId(sign.id), []);

  const shelf = { kept, find, form, readingPlace };
  if (form !== 'besideDetail') return <ShelfColumn {...shelf} onTap={open} onOpen={open} />;
  const visible = find.shown.signs;
  // If a filter hides the selected sign, the first one shown takes its place. The selected id is
  // kept, so the sign is back in the pane once the filter lets it through. With nothing shown
  // there is no pane content.
  const detail = visible.find(({ id }) => id === selectedId) ?? visible[0];
  const column = (
    <ShelfColumn
      {...shelf}
      selectedId={detail?.id}
      isStacked={isTabletop}
      onTap={select}
      onOpen={open}
    />
  );
  const pane = detail && <SignDetailPane sign={detail} signs={visible} />;
  // Half open, the sign comes first and the shelf second; otherwise it is the other way round.
  return isTabletop ? (
    <AdaptiveSplit kind="object" first={pane} second={column} />
  ) : (
    <AdaptiveSplit kind="object" first={column} second={pane} />
  );
}

/** A small phone that stands half open has no room for a second pane. */
function useShelfForm(): ShelfForm {
  const sizeClass = windowSizeClassOf(useDeviceLayout());
  const isSmall = sizeClass === 'compact' || sizeClass === 'compactSquat';
  const isTabletop = useIsTabletopPosture();
  const isWideLandscape = useIsWideLandscapeView();
  if (isWideLandscape || (isTabletop && !isSmall)) return 'besideDetail';
  // A compactSquat window that isn't wide landscape ends up here as 'wide', since only 'compact'
  // counts as a phone.
  return sizeClass === 'compact' ? 'phone' : 'wide';
}
