import type { KeyboardEvent, ReactNode } from 'react';
import { clamp } from '#base/numbers.ts';
import { ownKey } from './own-key.ts';

/** Marks what the arrow keys go through; only the chosen one is a stop of the Tab key. */
export const keyStop = (isChosen: boolean) =>
  ({ 'data-stop': '', tabIndex: isChosen ? 0 : -1 }) as const;

function walk(event: KeyboardEvent<HTMLElement>, columns: number): void {
  const stops = [...event.currentTarget.querySelectorAll<HTMLElement>('[data-stop]')];
  const from = stops.indexOf(document.activeElement as HTMLElement);
  if (from < 0) return;
  const towardEnd = getComputedStyle(event.currentTarget).direction === 'rtl' ? -1 : 1;
  const places: Readonly<Record<string, number>> = {
    ArrowDown: from + columns,
    ArrowUp: from - columns,
    Home: 0,
    End: stops.length - 1,
    ...(columns > 1 && { ArrowRight: from + towardEnd, ArrowLeft: from - towardEnd }),
  };
  const place = places[ownKey(event)];
  if (place === undefined) return;
  event.preventDefault();
  stops[clamp(place, 0, stops.length - 1)]!.focus();
}

interface KeyWalkProps {
  readonly label: string;
  readonly columns?: number;
  readonly id?: string;
  readonly hidden?: boolean;
  readonly className?: string;
  readonly children: ReactNode;
}

/** Many things of a kind that are one stop of the Tab key, with the arrow keys inside. */
export function KeyWalk({ label, columns = 1, children, ...rest }: KeyWalkProps) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset can't be a grid in every browser
    <div {...rest} role="group" aria-label={label} onKeyDown={(event) => walk(event, columns)}>
      {children}
    </div>
  );
}
