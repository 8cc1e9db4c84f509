/*
 * Draws the toasts held in the shared notifier and reports back to it what only the view can know.
 * Each toast measures its words once it is rendered and passes on the reading time, which starts
 * its timer anew. Pointer and focus stop that timer while they rest on the toast and restart it
 * when they go. A toast with exitMs set is still drawn, but its action is off and it gives back
 * the focus it holds.
 */
import { type CSSProperties, useLayoutEffect, useRef } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { Pressable } from '../controls/pressable.tsx';
import { useType } from '../controls/use-type.ts';
import { bodyRect, isWideLayout } from '../layout/device-layout.ts';
import { useDeviceLayout, useIsWideLandscapeView } from '../layout/use-device-layout.tsx';
import { useWindowData } from '../layout/window-data.tsx';
import { skinProperties } from '../skin/skin-css.ts';
import { useValue } from '../use-value.ts';
import { readingTimeMs } from './reading-time.ts';
import styles from './toast.module.css';
import {
  allowReadingTime,
  restartTimer,
  stopTimer,
  type Toast,
  takeToastAction,
  toastOffsets,
  toasts,
  type Words,
} from './toast.ts';

/** Where toasts appear, over everything. The region stands first, or readers miss what comes. */
export function ToastHost() {
  const shown = useValue(toasts);
  return (
    <div className={styles.region} role="status">
      {shown.map((toast) => (
        <ToastView key={toast.id} toast={toast} />
      ))}
    </div>
  );
}

/**
 * All hooks run before the early return for topOffset, since React needs the same hooks in the
 * same order on every render.
 */
function usePlace({ topOffset, bottomOffset }: Toast['options']): CSSProperties {
  const layout = useDeviceLayout();
  const { padding, keyboardHeight } = useWindowData();
  const lifted = useValue(toastOffsets).at(-1)?.bottom;
  const isWideLandscape = useIsWideLandscapeView();
  const body = bodyRect(layout);
  // Insets count from the window's edges, so the right one is turned round: in a window 1000 wide
  // with a body from 200 to 1000, left is 216 and right is 16.
  const sides = { left: body.left + 16, right: layout.size.width - body.right + 16 };
  if (topOffset !== undefined) return { ...sides, top: topOffset };
  // The toast's own offset comes first, then the latest lift still in force, then the default.
  // With a bottom padding of 34 and no wide landscape view, the default is 58.
  const bottom = bottomOffset ?? lifted ?? (isWideLandscape ? 32 : padding.bottom + 24);
  const aboveKeyboard = keyboardHeight > 0 ? keyboardHeight + 12 : 0;
  // The keyboard can only push a toast up: at a height of 300 it asks for 312, which beats a
  // bottom of 58 but not one of 400.
  return { ...sides, bottom: Math.max(bottom, aboveKeyboard) };
}

function ToastView({ toast }: { readonly toast: Toast }) {
  const { id, message, options, exitMs } = toast;
  const { actionLabel, skin, topOffset, takesFocus } = options;
  const text = useText();
  const inWords = (words: Words) => (typeof words === 'string' ? words : words(text));
  const type = useType();
  const place = usePlace(options);
  const layout = useDeviceLayout();
  const ref = useRef<HTMLDivElement>(null);
  const focusedBefore = useRef<EventTarget | null>(null);
  const isLeaving = exitMs !== undefined;

  useLayoutEffect(() => {
    const before = focusedBefore.current;
    // Focus goes back only if it is still inside the toast as it leaves, so whoever has moved on
    // is not pulled away. The earlier element may have left the page by then, hence the
    // isConnected test.
    if (!isLeaving || !ref.current?.contains(document.activeElement)) return;
    if (before instanceof HTMLElement && before.isConnected) before.focus({ preventScroll: true });
  }, [isLeaving]);

  const words = inWords(message);
  // Runs again when the words change, for instance with the language, and each report begins the
  // time anew.
  useLayoutEffect(() => allowReadingTime(id, readingTimeMs(words)), [id, words]);

  // Must stand after the effect above. That one starts the timer, and the focus set here stops it
  // again through onFocus; the other way round, the toast would run out while its button has
  // focus.
  useLayoutEffect(() => {
    if (takesFocus) ref.current?.querySelector('button')?.focus();
  }, [takesFocus]);

  const style = {
    ...(skin && skinProperties(skin)),
    '--widest': isWideLayout(layout) ? '480px' : '360px',
    '--from': topOffset === undefined ? '12px' : '-8px',
    '--exit': `${exitMs}ms`,
  } as CSSProperties;

  return (
    <div className={styles.place} style={place}>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: whoever holds it only keeps it from going */}
      <div
        ref={ref}
        className={styles.toast}
        style={style}
        data-action={actionLabel !== undefined || undefined}
        data-leaving={isLeaving || undefined}
        onPointerEnter={() => stopTimer(id)}
        onPointerLeave={() => restartTimer(id)}
        onFocus={(event) => {
          // Keeps the first element that focus came from. Later moves, such as coming back into
          // the toast, do not overwrite it.
          focusedBefore.current ??= event.relatedTarget;
          stopTimer(id);
        }}
        onBlur={() => restartTimer(id)}
      >
        <span className={styles.message} style={type.plain(13, { height: 1.4 })}>
          {words}
        </span>
        {actionLabel !== undefined && (
          <Pressable
            className={styles.action}
            style={type.plain(13, { weight: 600 })}
            enabled={!isLeaving}
            testId="tessavel-toast-action"
            onTap={() => takeToastAction(id)}
          >
            {inWords(actionLabel)}
          </Pressable>
        )}
      </div>
    </div>
  );
}
