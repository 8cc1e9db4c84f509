import { bodyRect, type DeviceLayout, heightOf, widthOf } from '#ui/layout/device-layout.ts';
import type { WindowData } from '#ui/layout/window-data.tsx';

/** The window as a page beside the rail sees it; without a rail it is the whole one. */
export function bodyWindow(window: WindowData, layout: DeviceLayout): WindowData {
  const body = bodyRect(layout);
  const { padding, size } = window;
  return {
    ...window,
    size: { width: widthOf(body), height: heightOf(body) },
    padding: {
      ...padding,
      left: body.left > 0 ? 0 : padding.left,
      right: body.right < size.width ? 0 : padding.right,
    },
  };
}
