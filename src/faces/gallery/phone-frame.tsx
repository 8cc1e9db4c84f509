/*
 * Draws a phone around a canvas that the parent paints through its ref. Until `isShown` is set, a
 * placeholder in the skin's colours covers the wait, and above both lies a mock lock or home
 * screen. For screen readers the whole phone is one image whose label names the screen and the
 * wallpaper, so the overlay is hidden from them.
 */
import type { CSSProperties, Ref } from 'react';
import { formatHourMinute, readingAt } from '#calendar/clock-reading.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { weekdayDay } from '#l10n/names/date-words.ts';
import { useText } from '#l10n/use-text.tsx';
import { cssColor } from '#ui/color/color.ts';
import { classNames } from '#ui/controls/class-names.ts';
import { type SkinType, skinNamed } from '#ui/skin/skins.ts';
import type { WallpaperRenderRequest } from '../wallpaper/wallpaper-request.ts';
import type { WallpaperScreen } from '../wallpaper/wallpaper-style.ts';
import { spokenWallpaper } from '../wallpaper/wallpaper-words.ts';
import styles from './phone-frame.module.css';
import { SwatchPlaceholder } from './swatch-placeholder.tsx';
import pictureStyles from './thumbnail.module.css';
import { usePresent } from './use-present.ts';

interface PhoneFrameProps {
  readonly screen: WallpaperScreen;
  /** Nothing where there can be no picture. */
  readonly request: WallpaperRenderRequest | undefined;
  /** Its ground until the picture comes; without, the page's own. */
  readonly skin: SkinType | undefined;
  /**
   * The canvas is mounted from the start and merely hidden, so the parent can paint it before it
   * is shown.
   */
  readonly canvas: Ref<HTMLCanvasElement>;
  readonly isShown: boolean;
  /**
   * Says whether a picture is still expected. When it is false and nothing is shown, the
   * placeholder stands still and the frame isn't marked as busy.
   */
  readonly isWaiting: boolean;
  readonly width: number;
  /**
   * Height divided by width: 118 wide with an aspect of 2 gives 236 high.
   */
  readonly aspect: number;
}

const spokenScreens = { lock: 'wallpaperOnLockScreen', home: 'wallpaperOnHomeScreen' } as const;

/** A phone that wears a wallpaper under its clock or its icons. */
export function PhoneFrame(props: PhoneFrameProps) {
  const { screen, request, skin, canvas, isShown, isWaiting, width, aspect } = props;
  const text = useText();
  // Without a skin the background is left to the style sheet and the placeholder takes the page's
  // own ink.
  const ground = skin && skinNamed(skin);
  // Without a request there is no light picture underneath, whatever the skin, so the overlay
  // keeps its usual look.
  const isLight = request !== undefined && skin === 'paper';
  // The corners grow with the frame, 30 for a width of 236, so a frame 118 wide gets 15.
  const look = {
    inlineSize: width,
    blockSize: width * aspect,
    borderRadius: (width * 30) / 236,
    background: ground && cssColor(ground.paper),
  } as CSSProperties;
  return (
    <div
      className={styles.frame}
      style={look}
      role="img"
      aria-label={joinTexts(text, [
        text(spokenScreens[screen]),
        request && spokenWallpaper(text, request),
      ])}
      aria-busy={(isWaiting && !isShown) || undefined}
      data-testid={screen === 'lock' ? 'wallpaper-frame' : 'wallpaper-frame-home'}
    >
      {!isShown && (
        <SwatchPlaceholder
          ink={ground ? cssColor(ground.ink) : 'var(--ink)'}
          isStill={!isWaiting}
        />
      )}
      <canvas ref={canvas} className={pictureStyles.picture} hidden={!isShown} />
      <div className={classNames(styles.overlay, isLight && styles.onLight)} aria-hidden="true">
        {screen === 'lock' ? <LockScreen /> : <HomeScreen />}
      </div>
    </div>
  );
}

/** The clock as it was when the page came, or came back: it doesn't run. */
function LockScreen() {
  const text = useText();
  // Taken from the present and not from the request, so the phone shows today's clock even over a
  // sample of another date.
  const { instantMs, offsetMinutes } = usePresent();
  // One leading zero is dropped from the time below: 08:05 is shown as 8:05, and 00:05 as 0:05.
  const now = readingAt(instantMs, offsetMinutes);
  return (
    <>
      <span className={styles.date} data-testid="wallpaper-overlay-date">
        <bdi>{weekdayDay(text, now)}</bdi>
      </span>
      <span className={styles.time} data-testid="wallpaper-overlay-time">
        {formatHourMinute(now).replace(/^0/, '')}
      </span>
      <span className={styles.leftButton} />
      <span className={styles.rightButton} />
    </>
  );
}

/**
 * Four rows of four, in percent so that they scale with the frame. Place 5 is row 1, column 1, and
 * lands at 30.75% from the left and 18.2% from the top.
 */
const icons = Array.from({ length: 16 }, (_, place) => {
  const [row, column] = [Math.floor(place / 4), place % 4];
  return { left: `${7.75 + 23 * column}%`, top: `${7.5 + 10.7 * row}%` };
});

const HomeScreen = () => (
  <>
    {icons.map((place) => (
      <span key={place.left + place.top} className={styles.icon} style={place} />
    ))}
    <span className={styles.dock} />
  </>
);
