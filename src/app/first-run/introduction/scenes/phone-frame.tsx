import type { CSSProperties, ReactNode } from 'react';
import {
  DeviceLayoutScope,
  deviceLayoutFrom,
  LayoutOverrideScope,
} from '#ui/layout/use-device-layout.tsx';
import { useWindowData, type WindowData, WindowScope } from '#ui/layout/window-data.tsx';
import styles from './phone-frame.module.css';

const phone = { width: 402, height: 874 } as const;

interface PhoneFrameProps {
  /** On the scene: left, top, right, bottom. */
  readonly rect: readonly [number, number, number, number];
  readonly isInFront?: boolean;
  /** For the cues of the scene. */
  readonly name: string;
  readonly children: ReactNode;
}

/** A small phone: its screen is laid out once at full size, and only looked at from afar. */
export function PhoneFrame({ rect, isInFront = false, name, children }: PhoneFrameProps) {
  const [left, top, right, bottom] = rect;
  const { textScale } = useWindowData();
  const window: WindowData = {
    size: phone,
    padding: { left: 0, top: 54, right: 0, bottom: 34 },
    keyboardHeight: 0,
    isKeyboardVisible: false,
    displayFeatures: [],
    textScale,
  };
  const scale = (right - left) / phone.width;
  return (
    <div
      className={styles.frame}
      style={{ left, top, width: right - left, height: bottom - top }}
      data-front={isInFront || undefined}
      data-part={name}
    >
      <div className={styles.glass}>
        <LayoutOverrideScope isPane={false}>
          <DeviceLayoutScope value={deviceLayoutFrom(window)}>
            <WindowScope
              window={window}
              className={styles.screen}
              style={{ ...phone, scale: `${scale}` } as CSSProperties}
            >
              {children}
            </WindowScope>
          </DeviceLayoutScope>
        </LayoutOverrideScope>
      </div>
    </div>
  );
}
