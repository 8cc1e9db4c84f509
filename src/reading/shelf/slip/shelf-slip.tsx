/*
 * Draws one slip in its place on the shelf, with the button that opens it and the one that washes
 * it. ShelfSlip asks once for the entrance and hands the rest to HangingSlip, which is memoized
 * and is drawn again only for changed props or for a change in its own hooks. Within it,
 * useSlipFace turns the readings into a face, and from the face come both the picture's marks and
 * the spoken text. Since both are memoized by the face's identity, an unchanged face spares that
 * work.
 */
import {
  type CSSProperties,
  memo,
  type RefObject,
  useEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { joinTexts } from '#l10n/join-texts.ts';
import { useText } from '#l10n/use-text.tsx';
import { signSlip } from '#services/sign-viewer.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import type { RecordEntity } from '#store/records/record-entity.ts';
import { classNames } from '#ui/controls/class-names.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import type { SlotEntrance, SlotEntrances } from '../list/slot-entrances.ts';
import { translateTo, useGlide } from '../list/use-glide.ts';
import styles from './shelf-slip.module.css';
import { type SlipFace, slipFaceOf, slipSpokenText } from './slip-face.ts';
import { type SlipLook, slipMarks } from './slip-marks.ts';
import { SlipPicture } from './slip-picture.tsx';
import { SlipSheet, TodaySeal } from './slip-sheet.tsx';

interface ShelfSlipProps {
  readonly sign: SignResult;
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
  /**
   * A ref, so that turning it on or off doesn't draw every slip again.
   */
  readonly isRearranging: RefObject<boolean>;
  readonly entrance: SlotEntrance | undefined;
  readonly readings: ScopeReadings;
  /** Others mean that something on the slip may have changed. */
  readonly records: readonly RecordEntity[] | undefined;
  readonly look: SlipLook;
  readonly isToday: boolean;
  readonly isAsked: boolean;
  readonly isFaded: boolean;
  readonly isFocused: boolean;
  /** A copy of it is lifted out of the shelf. */
  readonly isBusy: boolean;
  /** The one that the tab key leads to. */
  readonly isTabStop: boolean;
  /** To which side it gives way while its neighbour is looked at. */
  readonly shift: -1 | 0 | 1;
  readonly onOpen: (sign: SignResult) => void;
  readonly onWash: (sign: SignResult) => void;
}

/**
 * The counted place and the entrances stop at ShelfSlip. A slip that is merely counted
 * differently, because others came before it, thus passes the same props on to HangingSlip.
 */
interface ArrivingSlipProps extends Omit<ShelfSlipProps, 'entrance'> {
  /** Counted from the latest month on the shelf. */
  readonly month: number;
  readonly index: number;
  readonly entrances: SlotEntrances;
}

/** A place on the shelf with the slip that hangs there. Where it is counted matters when it comes. */
export function ShelfSlip({ month, index, entrances, ...props }: ArrivingSlipProps) {
  const { id: signId } = props.sign;
  // Asked in the initializer, so the answer of the first render holds for as long as the slip is
  // mounted, even if month or index changes.
  const [entrance] = useState(() => entrances.entranceOf({ signId, month, index }));
  // Reported after mounting, and so after the entrance was fetched. The other order would report
  // it as played before it was known.
  useEffect(() => entrances.hasPlayed(signId), [entrances, signId]);
  return <HangingSlip {...props} entrance={entrance} />;
}

/**
 * A slip that is busy or gives way to a neighbour is inert, so neither of its buttons can be
 * tapped or focused. A shift of 0 sets no data-shift at all, as 0 falls through to undefined.
 */
const HangingSlip = memo(function HangingSlip(props: ShelfSlipProps) {
  const { sign, x, y, width, height, entrance, isToday, isBusy, isFocused, shift } = props;
  const text = useText();
  const slot = useRef<HTMLDivElement>(null);
  // Gets the same x and y that the slot's style is set to, so the glide ends where the slip is
  // drawn.
  useGlide(slot, { x, y }, props.isRearranging);
  const face = useSlipFace(props);
  // Focus is part of the marks, so a slip that gains or loses it has its picture made again, while
  // the face stays.
  const marks = useMemo(
    () => slipMarks({ width, height }, face, props.look, { isFocused }),
    [width, height, face, props.look, isFocused],
  );
  // Both buttons share it. Tab therefore goes from the tab stop to its wash button and then out of
  // the shelf, passing by the other slips.
  const tabIndex = props.isTabStop ? 0 : -1;
  const spoken = useMemo(() => slipSpokenText(text, sign, face), [text, sign, face]);
  return (
    <div
      ref={slot}
      className={styles.slot}
      style={{ translate: translateTo({ x, y }), width, height }}
      data-slip={sign.id}
      data-faded={props.isFaded || undefined}
      data-busy={isBusy || undefined}
      data-shift={shift || undefined}
      inert={isBusy || shift !== 0}
    >
      <div
        className={styles.entrance}
        data-entrance={entrance?.kind}
        style={entrance && ({ '--wait': `${entrance.waitMs}ms` } as CSSProperties)}
      >
        <Pressable
          className={classNames(styles.slip, isFocused && styles.focused)}
          press={{ opacity: 1 }}
          radius={3}
          tabIndex={tabIndex}
          aria-label={spoken}
          aria-current={isFocused || undefined}
          testId={`sign-row-${sign.id}`}
          onTap={() => props.onOpen(sign)}
        >
          <SlipSheet isToday={isToday} {...signSlip(sign.id)}>
            <SlipPicture marks={marks} width={width} height={height} />
          </SlipSheet>
          {isToday && <TodaySeal />}
        </Pressable>
        <button
          type="button"
          className={styles.wash}
          tabIndex={tabIndex}
          aria-label={joinTexts(text, [text('washCardAction'), spoken])}
          onClick={() => props.onWash(sign)}
        >
          {text('washCardAction')}
        </button>
      </div>
    </div>
  );
});

/** Stays the same object while nothing on the slip has changed, so that it isn't drawn again. */
function useSlipFace(props: ShelfSlipProps): SlipFace {
  const { sign, readings, records, isToday, isAsked } = props;
  const text = useText();
  // Holds the face that was handed out last, across the runs of the memo below.
  const drawn = useRef<SlipFace | undefined>(undefined);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the records stand for the readings
  return useMemo(() => {
    const face = slipFaceOf(sign, { readings, text, isToday, isAsked });
    // The faces are compared by content. If new records leave everything on the slip as it was,
    // the old object is returned and the marks aren't made again. In the first run there is
    // nothing to compare with, undefined differs from any text, and the face is stored; hence the
    // value below is never missing.
    if (JSON.stringify(face) !== JSON.stringify(drawn.current)) drawn.current = face;
    return drawn.current!;
  }, [sign, readings, records, isToday, isAsked, text]);
}
