import type { Rectangle } from '../layout/device-layout.ts';

/** Where an element lies in the window; nothing while it has no size. */
export function globalRectOf(element: Element | null): Rectangle | undefined {
  if (!element?.isConnected) return undefined;
  const { left, top, right, bottom } = element.getBoundingClientRect();
  return right > left && bottom > top ? { left, top, right, bottom } : undefined;
}
