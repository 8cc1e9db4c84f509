import { type ReactNode, useEffect } from 'react';
import { guardTaps } from '../gestures/tap-guard.ts';
import { useWindowData, WindowScope } from '../layout/window-data.tsx';
import { ToastHost } from '../sheets/toast-host.tsx';
import { guardFocus } from './focus.ts';
import { LayerHost, useBackKey } from './layer-host.tsx';
import styles from './ui-root.module.css';

/** The window's whole area: the first page, what is open over it, and toasts over everything. */
export function UiRoot({ children }: { readonly children: ReactNode }) {
  useBackKey();
  useEffect(guardTaps, []);
  useEffect(guardFocus, []);
  return (
    <WindowScope window={useWindowData()} className={styles.root}>
      <LayerHost>{children}</LayerHost>
      <ToastHost />
    </WindowScope>
  );
}
