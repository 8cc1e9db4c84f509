import type { KeyboardEvent } from 'react';
import { clamp } from '#base/numbers.ts';
import { useText } from '#l10n/use-text.tsx';
import { ownKey } from '#ui/controls/own-key.ts';
import styles from './panel-handle.module.css';

interface PanelHandleProps {
  /** The stops that there are, from low to high: 0, 1 and 2 or fewer. */
  readonly stops: readonly number[];
  readonly current: number;
  readonly onMove: (stop: number) => void;
  readonly height: number;
  readonly testId?: string;
}

const sizes = ['panelSizeSmall', 'panelSizeMedium', 'panelSizeFull'] as const;

/** Marks an element that always moves the panel, whatever lies under it. */
export const handleMark = 'data-panel-handle';

/**
 * Where a panel is taken hold of. A tap leads to its next stop, and from the last to the first. For
 * keys and screen readers it is a slider between them.
 */
export function PanelHandle({ stops, current, onMove, height, testId }: PanelHandleProps) {
  const text = useText();
  const place = Math.max(0, stops.indexOf(current));
  const goTo = (next: number) => {
    const target = stops[clamp(next, 0, stops.length - 1)]!;
    if (target !== current) onMove(target);
  };
  const moves: Readonly<Record<string, () => void>> = {
    ArrowUp: () => goTo(place + 1),
    ArrowDown: () => goTo(place - 1),
    PageUp: () => goTo(place + 1),
    PageDown: () => goTo(place - 1),
    Home: () => goTo(0),
    End: () => goTo(stops.length - 1),
  };
  const onKeyDown = (event: KeyboardEvent) => {
    const move = moves[ownKey(event)];
    if (!move) return;
    event.preventDefault();
    move();
  };
  const slider = {
    role: 'slider',
    tabIndex: 0,
    'aria-orientation': 'vertical',
    'aria-label': text('panelHeightLabel'),
    'aria-valuemin': 0,
    'aria-valuemax': stops.length - 1,
    'aria-valuenow': place,
    'aria-valuetext': text(sizes[current] ?? 'panelSizeSmall'),
    onKeyDown,
    onClick: () => onMove(stops[(place + 1) % stops.length]!),
  } as const;
  return (
    <div
      className={styles.strip}
      style={{ blockSize: height }}
      data-testid={testId}
      {...{ [handleMark]: '' }}
      {...(stops.length > 1 && slider)}
    />
  );
}
