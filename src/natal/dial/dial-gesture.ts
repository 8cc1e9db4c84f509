/** The outer wheel counts Gregorian days, the inner one the lunar dates of the same days. */
export type WheelName = 'outer' | 'inner';

export interface DialPoint {
  readonly x: number;
  readonly y: number;
}

interface Sample {
  readonly atMs: number;
  readonly value: number;
}

/** One finger on the dial. */
export interface DialGesture {
  readonly target: 'sky' | 'pin' | 'plate' | 'year';
  readonly start: DialPoint;
  readonly wheel: WheelName;
  /** The sky was touched while no hour was set. */
  readonly startsHour: boolean;
  last: { x: number; atMs: number };
  /** Known once the finger has gone a little way: it turns the hour, or pulls down sun or pin. */
  kind: 'turn' | 'pull' | undefined;
  isPressing: boolean;
  /** How far the wheel was turned, in days. */
  turned: number;
  readonly samples: Sample[];
}

/** The name of a month on the plate, which can be tapped. */
export interface MonthLabelBox {
  readonly left: number;
  readonly top: number;
  readonly right: number;
  readonly bottom: number;
  readonly wheel: WheelName;
  readonly day: number;
}
