/*
 * Shows a drawn picture in a sheet with switches for what is on it and buttons to save or send it.
 * The owner holds the choices, the picture and whether the sheet is open; the sheet only calls
 * back. Saving and sending wait for the share's state to be ready. Opening moves the focus into
 * the sheet and closing gives it back, while a drag downwards, like a tap on the scrim, asks the
 * owner to close.
 */
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import type { DrawnPicture } from '#reading/share/use-share-picture.ts';
import type { PictureShare } from '#services/sharing/picture-share.ts';
import { type ShareChoices, type ShareOption, withOption } from '#services/sharing/share-item.ts';
import { useServices } from '#services/use-services.ts';
import { FittedFrame } from '#ui/controls/fitted-frame.tsx';
import { FittedText } from '#ui/controls/fitted-text.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { SettingsSwitchRow } from '#ui/controls/settings/settings-rows.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { trackDrag } from '#ui/gestures/track-drag.ts';
import { type FocusPlace, focusStart, placeOf, returnFocus } from '#ui/pages/focus.ts';
import { SpokenStatus } from '#ui/text/spoken-status.tsx';
import { useValue } from '#ui/use-value.ts';
import styles from './birth-share-sheet.module.css';
import { skyCardSize } from './sky-share-card.ts';

interface BirthShareSheetProps {
  readonly isOpen: boolean;
  readonly picture: DrawnPicture | undefined;
  readonly share: PictureShare;
  readonly options: readonly ShareOption[];
  readonly choices: ShareChoices;
  /**
   * Gets the whole new set of choices. The switches show `choices`, so they move only once the
   * owner passes the new set back in.
   */
  readonly onChoices: (choices: ShareChoices) => void;
  /** Leads to a wallpaper of this sky; only a whole date has one. */
  readonly onWallpaper: (() => void) | undefined;
  readonly onClose: () => void;
}

/** A finger that slips less far down leaves the sheet open. */
const closePixels = 80;

/** Shows the picture of a sky, to be saved or sent. It is there before it opens, below the window. */
export function BirthShareSheet(props: BirthShareSheetProps) {
  const { isOpen, picture, share, options, choices, onChoices, onWallpaper, onClose } = props;
  const { sharing } = useServices().platform;
  const text = useText();
  const type = useType();
  const sheet = useRef<HTMLDivElement>(null);
  const state = useValue(share.state);
  // Kept from the first render, so the send button neither comes nor goes while the sheet is
  // mounted.
  const [takesPictures] = useState(sharing.takesPictures);
  const isReady = state === 'ready';

  const opener = useRef<FocusPlace>([]);
  // A layout effect, because it must run before the effect below moves the focus. Noted any later,
  // the place to return to would lie inside the sheet itself.
  useLayoutEffect(() => {
    // The page can't be touched from now on, and loses the focus as soon as it's drawn.
    if (isOpen) opener.current = placeOf(document.activeElement);
  }, [isOpen]);
  useEffect(() => {
    if (!isOpen) return;
    const element = sheet.current!;
    focusStart(element);
    // Runs when `isOpen` turns false, and also when the sheet is unmounted while open.
    return () => returnFocus(element, opener.current);
  }, [isOpen]);

  // The drag is set up once, on mount. Through this ref it still calls the newest `onClose` and
  // not the one from the first render.
  const close = useRef(onClose);
  close.current = onClose;
  useLayoutEffect(() => {
    let pulledPixels = 0;
    return trackDrag(sheet.current!, {
      // Takes a drag that goes more down than sideways: 30 down and 10 across counts, 30 down and
      // 40 across doesn't, and neither does any way up. A drag that begins on a button is left to
      // the button.
      accept: ({ x, y }, { target }) => y > Math.abs(x) && !target.closest('button'),
      onMove({ y }) {
        pulledPixels = y;
      },
      // The last position counts: pulling down 120 and back to 50 before letting go leaves the
      // sheet open, as does exactly 80. `dragged` is needed too, since `pulledPixels` keeps its
      // value from the drag before.
      onEnd({ dragged }) {
        if (dragged && pulledPixels > closePixels) close.current();
      },
    });
  }, []);

  // The sheet stays mounted while closed, so its ref is filled when the effects run. `inert` keeps
  // the closed sheet out of reach of taps, focus and screen readers.
  return (
    <div className={styles.layer} data-open={isOpen || undefined} inert={!isOpen}>
      {/* biome-ignore lint/a11y: Escape does the same */}
      <div className={styles.scrim} onClick={onClose} data-testid="birth-share-scrim" />
      <div ref={sheet} className={styles.sheet} data-testid="birth-share-sheet">
        <span className={styles.handle} />
        <h2 className={styles.title} style={type.display(17, { height: 1.3 })} data-first-focus>
          {text('natalShareDetails')}
        </h2>
        <Picture picture={picture} />
        <div className={styles.controls}>
          {options.map(({ key, label }) => (
            <SettingsSwitchRow
              key={key}
              title={label}
              value={choices.on.has(key)}
              onChanged={(isOn) => onChoices(withOption(choices, key, isOn))}
              testId={`birth-share-${key}`}
            />
          ))}
          <div className={styles.actions}>
            <FittedFrame>
              <Pressable
                className={styles.save}
                style={type.plain(16, { weight: 500, em: 0.12 })}
                radius={16}
                enabled={isReady}
                testId="birth-share-save"
                onTap={() => void share.save()}
              >
                <FittedText>{text('saveToAlbumAction')}</FittedText>
              </Pressable>
              {onWallpaper && (
                <Pressable
                  className={styles.save}
                  style={type.plain(16, { weight: 500, em: 0.12 })}
                  radius={16}
                  testId="birth-share-wallpaper"
                  onTap={onWallpaper}
                >
                  <FittedText>{text('saveAsWallpaperAction')}</FittedText>
                </Pressable>
              )}
              {takesPictures && (
                <Pressable
                  className={styles.go}
                  style={type.plain(16, { weight: 500, em: 0.12 })}
                  radius={16}
                  enabled={isReady}
                  testId="birth-share-go"
                  onTap={({ currentTarget }) => {
                    // The button's bounds in the viewport, copied into a plain object of four
                    // numbers for the share to use.
                    const { left, top, right, bottom } = currentTarget.getBoundingClientRect();
                    void share.share({ left, top, right, bottom });
                  }}
                >
                  <FittedText>{text(isReady ? 'shareAction' : 'imagePreparing')}</FittedText>
                </Pressable>
              )}
            </FittedFrame>{' '}
          </div>
        </div>
        <SpokenStatus>{isOpen ? picture?.spoken : undefined}</SpokenStatus>
      </div>
    </div>
  );
}

/** The very canvas that goes out. */
function Picture({ picture }: Pick<BirthShareSheetProps, 'picture'>) {
  const canvas = picture?.canvas;
  const place = useRef<HTMLDivElement>(null);
  // Puts the canvas in by hand, as React didn't create it; the frame must have no React children
  // for this reason. A new canvas replaces the old one before the browser paints. While `canvas`
  // is missing nothing is touched, so an earlier picture stays in view.
  useLayoutEffect(() => {
    if (!canvas) return;
    canvas.className = styles.canvas!;
    place.current!.replaceChildren(canvas);
  }, [canvas]);
  // The frame has the card's proportions from the start, so the sheet doesn't jump when the canvas
  // arrives.
  const { width, height } = skyCardSize;
  return (
    <div className={styles.picture}>
      <div
        ref={place}
        className={styles.frame}
        style={{ aspectRatio: `${width} / ${height}` }}
        role="img"
        aria-label={picture?.spoken}
      />
    </div>
  );
}
