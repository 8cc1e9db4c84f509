import { type CSSProperties, memo, useEffect, useMemo, useRef, useState } from 'react';
import { joinTexts } from '#l10n/join-texts.ts';
import { useText } from '#l10n/use-text.tsx';
import { signSlip } from '#services/sign-viewer.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import { classNames } from '#ui/controls/class-names.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import type { SlotEntrances } from '../list/slot-entrances.ts';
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
  readonly month: number;
  readonly index: number;
  readonly arrangement: number;
  readonly entrances: SlotEntrances;
  readonly readings: ScopeReadings;
  readonly revision: number;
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

/** A place on the shelf with the slip that hangs there. */
export const ShelfSlip = memo(function ShelfSlip(props: ShelfSlipProps) {
  const { sign, x, y, width, height, arrangement, isToday, isBusy, isFocused, shift } = props;
  const text = useText();
  const slot = useRef<HTMLDivElement>(null);
  useGlide(slot, { x, y }, arrangement);
  const entrance = useEntrance(props);
  const face = useSlipFace(props);
  const marks = useMemo(
    () => slipMarks({ width, height }, face, props.look, { isFocused }),
    [width, height, face, props.look, isFocused],
  );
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

function useEntrance({ entrances, sign, month, index }: ShelfSlipProps) {
  const [entrance] = useState(() => entrances.entranceOf({ signId: sign.id, month, index }));
  useEffect(() => entrances.hasPlayed(sign.id), [entrances, sign.id]);
  return entrance;
}

/** Stays the same object while nothing on the slip has changed, so that it isn't drawn again. */
function useSlipFace(props: ShelfSlipProps): SlipFace {
  const { sign, readings, revision, isToday, isAsked } = props;
  const text = useText();
  const drawn = useRef<SlipFace | undefined>(undefined);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the revision stands for the readings
  return useMemo(() => {
    const face = slipFaceOf(sign, { readings, text, isToday, isAsked });
    if (JSON.stringify(face) !== JSON.stringify(drawn.current)) drawn.current = face;
    return drawn.current!;
  }, [sign, readings, revision, isToday, isAsked, text]);
}
