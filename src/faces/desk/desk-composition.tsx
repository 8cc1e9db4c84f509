/*
 * Places the face of a desk form in the window, either edge to edge or in the layout's content
 * rectangle less the room of a notice.
 */
import type { DeskFrame } from '#services/desk-frame.ts';
import { heightOf, symmetricContentRect, widthOf } from '#ui/layout/device-layout.ts';
import { useDeviceLayout } from '#ui/layout/use-device-layout.tsx';
import styles from './desk.module.css';
import type { DeskForm } from './desk-form.ts';

interface DeskCompositionProps {
  readonly form: DeskForm;
  readonly frame: DeskFrame;
}

/** A face in the part of the window that nothing cuts into. */
export function DeskComposition({ form, frame }: DeskCompositionProps) {
  const layout = useDeviceLayout();
  const { Face, fillsWindow = false } = form;
  // The notice's room is added to the top and taken from the height, so the lower edge stays put:
  // top 20, height 300 and a notice of 40 give 60 to 320, where it ended before.
  const place = symmetricContentRect(layout);
  return (
    <div className={styles.background} data-testid="lianpan-background">
      <div
        className={styles.composition}
        data-testid="lianpan-composition"
        style={
          fillsWindow
            ? { inset: 0 }
            : {
                left: place.left,
                top: `calc(${place.top}px + var(--notice-room, 0px))`,
                width: widthOf(place),
                height: `calc(${heightOf(place)}px - var(--notice-room, 0px))`,
              }
        }
      >
        <Face frame={frame} />
      </div>
    </div>
  );
}
