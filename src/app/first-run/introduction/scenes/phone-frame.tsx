import type { CSSProperties, ReactNode } from 'react';
import { canvasDensity } from '#reading/card/sign-card/face-canvas.tsx';
import {
  DeviceLayoutScope,
  deviceLayoutFrom,
  LayoutOverrideScope,
} from '#ui/layout/use-device-layout.tsx';
import { useWindowData, type WindowData, WindowScope } from '#ui/layout/window-data.tsx';
import { arrive } from '#ui/motion/curves.ts';
import { type Cue, quick, timelineEntrance } from '../entrance-timeline.ts';
import styles from './phone-frame.module.css';

const phone = { width: 402, height: 874 } as const;

/** Cards are drawn for the size at which they are seen here. */
export const phoneDensity = (): number => canvasDensity(0.65);

export const phoneComes = (name: string): Cue =>
  timelineEntrance(`[data-part="${name}"]`, [0, 560], { curve: quick, dy: 24 });

/** From behind the first one. */
export const secondPhoneComes = (name: string, window: readonly [number, number]): Cue =>
  timelineEntrance(`[data-part="${name}"]`, window, { curve: arrive, dx: -40, dy: 8, scale: 0.98 });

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
