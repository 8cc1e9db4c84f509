import { ValueNotifier } from '#base/notifier.ts';
import type { Text } from '#l10n/text.ts';
import { prefersReducedMotion } from '../motion/reduced-motion.ts';
import type { Skin } from '../skin/skins.ts';

/** Words as they are, or to be found in the language on screen. */
export type Words = string | ((text: Text) => string);

export interface ToastOptions {
  /** Left out, the toast stays as long as its words take to read. */
  readonly durationMs?: number;
  readonly actionLabel?: Words;
  readonly onAction?: () => void;
  /**
   * Runs exactly once, whatever ended the toast, and after the action's callback. What the action
   * would undo becomes final here.
   */
  readonly onDismissed?: () => void;
  /** For who has no finger: the action is at hand at once, and the toast stays until they go on. */
  readonly takesFocus?: boolean;
  readonly topOffset?: number;
  readonly bottomOffset?: number;
  /** For pages with a skin of their own. */
  readonly skin?: Skin;
}

export interface Toast {
  readonly id: number;
  readonly message: Words;
  readonly options: ToastOptions;
  /** Set once it goes: how long it takes. */
  readonly exitMs?: number;
}

/** What is on screen: one toast, and perhaps the one before it on its way out. */
export const toasts = new ValueNotifier<readonly Toast[]>([]);

const shortestMs = 1600;

let count = 0;
const timers = new Map<number, ReturnType<typeof setTimeout>>();
const readingTimes = new Map<number, number>();

const withId = (id: number) => toasts.value.find((toast) => toast.id === id);

function startTimer(id: number): void {
  const readingMs = Math.max(shortestMs, readingTimes.get(id) ?? 0);
  const durationMs = withId(id)?.options.durationMs ?? readingMs;
  timers.set(
    id,
    setTimeout(() => dismissToast(id), durationMs),
  );
}

export function stopTimer(id: number): void {
  clearTimeout(timers.get(id));
  timers.delete(id);
}

/** A toast that someone has in hand stays, and then begins its time anew. */
export function restartTimer(id: number): void {
  stopTimer(id);
  if (withId(id)?.exitMs === undefined) startTimer(id);
}

/** What a toast says is known once it stands there, in the language on screen. */
export function allowReadingTime(id: number, readingMs: number): void {
  readingTimes.set(id, readingMs);
  restartTimer(id);
}

/** Says something in passing, in place of the toast before it. */
export function showToast(message: Words, options: ToastOptions = {}): number {
  dismissToast(undefined, { quick: true });
  count += 1;
  toasts.value = [...toasts.value, { id: count, message, options }];
  startTimer(count);
  return count;
}

/** Ends a toast, or the one on screen; a second call does nothing. */
export function dismissToast(id = toasts.value.at(-1)?.id, { quick = false } = {}): void {
  const toast = id === undefined ? undefined : withId(id);
  if (!toast || toast.exitMs !== undefined) return;
  stopTimer(toast.id);
  const exitMs = prefersReducedMotion() ? 150 : quick ? 120 : 160;
  toasts.value = toasts.value.map((other) => (other === toast ? { ...toast, exitMs } : other));
  setTimeout(() => {
    toasts.value = toasts.value.filter((other) => other.id !== toast.id);
    readingTimes.delete(toast.id);
    toast.options.onDismissed?.();
  }, exitMs);
}

export function takeToastAction(id: number): void {
  const toast = withId(id);
  if (!toast || toast.exitMs !== undefined) return;
  try {
    toast.options.onAction?.();
  } finally {
    dismissToast(id, { quick: true });
  }
}

const offsets = new ValueNotifier<readonly { readonly bottom: number }[]>([]);
export const toastOffsets = offsets;

/** Lifts toasts above something at the lower edge, for as long as it is there. */
export function liftToasts(bottom: number): () => void {
  const entry = { bottom };
  offsets.value = [...offsets.value, entry];
  return () => {
    offsets.value = offsets.value.filter((other) => other !== entry);
  };
}
