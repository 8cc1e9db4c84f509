/*
 * Tracks which slip of the shelf has the focus and moves it, by key or because a slip is about to
 * go. A move takes two steps: moveTo notes the wanted id and sets the state, and after a render
 * the layout effect finds that slip in the page and focuses its first button. The id stays noted
 * until such a button is there, so a slip that is drawn only by a later render still gets the
 * focus.
 */
import {
  type FocusEvent,
  type KeyboardEvent,
  type RefObject,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { ownKey } from '#ui/controls/own-key.ts';
import { useIsRightToLeft } from '#ui/layout/use-direction.ts';
import { placeOfSign, type ShelfPlaces } from './shelf-places.ts';
import { slipAfterKey } from './slip-steps.ts';

const slipIdAt = (target: EventTarget): string | undefined =>
  (target as Element).closest<HTMLElement>('[data-slip]')?.dataset.slip;

const slipsOf = ({ items }: ShelfPlaces) => items.filter((item) => item.kind === 'slip');

/**
 * The whole shelf is one stop of the tab key; inside it arrows lead from slip to slip. A slip that
 * loses the focus because it goes gives it to its neighbour.
 */
export function useSlipFocus(shelf: RefObject<HTMLElement | null>, places: ShelfPlaces) {
  const [focusedId, setFocusedId] = useState<string>();
  const [hasFocus, setHasFocus] = useState(false);
  const wanted = useRef<string | undefined>(undefined);
  const isRightToLeft = useIsRightToLeft();
  const focused = useMemo(
    () => (focusedId === undefined ? undefined : placeOfSign(places, focusedId)),
    [places, focusedId],
  );

  // It has no dependency list on purpose: any render may be the one that brings the wanted slip,
  // and without a wanted id it returns at once.
  useLayoutEffect(() => {
    const id = wanted.current;
    if (id === undefined) return;
    const slot = shelf.current?.querySelector(`[data-slip="${CSS.escape(id)}"]`);
    const button = slot?.querySelector('button');
    if (!button) return;
    wanted.current = undefined;
    button.focus({ preventScroll: true });
    button.scrollIntoView({ block: 'nearest' });
  });

  function moveTo(id: string): void {
    wanted.current = id;
    setHasFocus(true);
    setFocusedId(id);
  }

  return {
    /** The slip that has the focus, or had it last. */
    focused,
    hasFocus,
    /** Before the slip goes. */
    passOnFrom(signId: string): void {
      const slips = slipsOf(places);
      const place = slips.findIndex(({ sign }) => sign.id === signId);
      // Of slips a, b and c, b passes the focus on to c, and c, being last, to b. An only slip has
      // no neighbour, and the focus isn't moved.
      const neighbour = slips[place + 1] ?? slips[place - 1];
      if (neighbour) moveTo(neighbour.sign.id);
    },
    onFocus({ target }: FocusEvent): void {
      setHasFocus(true);
      setFocusedId(slipIdAt(target));
    },
    onBlur({ currentTarget, relatedTarget }: FocusEvent): void {
      // A focus that goes to nothing has a null relatedTarget, which no element contains, so that
      // counts as leaving, too.
      if (!currentTarget.contains(relatedTarget)) setHasFocus(false);
    },
    onKeyDown(event: KeyboardEvent): void {
      const fromId = slipIdAt(event.target);
      const next = fromId && slipAfterKey(slipsOf(places), fromId, ownKey(event), isRightToLeft);
      if (!next) return;
      event.preventDefault();
      moveTo(next.sign.id);
    },
  };
}
