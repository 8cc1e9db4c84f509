/*
 * Draws the head of a day's page in two forms, both made of the same sky, readout and top bar.
 * DayHeader gives the sky a fixed height and shares its tones with the caller, while DayPane keeps
 * tones of its own and works out the horizon from measured sizes. The tones go into DaySky, and
 * DayHeader reads isLight back to choose the ink of the bar that lies over the sky.
 */
import { type ReactNode, useState } from 'react';
import { ValueNotifier } from '#base/notifier.ts';
import { useText } from '#l10n/use-text.tsx';
import { type Color, cssColor } from '#ui/color/color.ts';
import { classNames } from '#ui/controls/class-names.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { paintGlowChevron } from '#ui/icons/glyph-painters.ts';
import { Painted } from '#ui/icons/painted.tsx';
import { useSize } from '#ui/layout/use-size.ts';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { useSkin } from '#ui/skin/use-skin.ts';
import { useValue } from '#ui/use-value.ts';
import { DaySky } from '../day-sky/day-sky.tsx';
import { belowHorizon } from '../day-sky/sky-scene.ts';
import type { SkyTones } from '../day-sky/sky-show.ts';
import type { TimeScrubController } from '../day-sky/time-scrub-controller.ts';
import type { DayAlmanac } from './day-almanac.ts';
import styles from './day-header.module.css';
import { DayReadout } from './day-readout.tsx';
import { useScrubbed } from './use-scrubbed.ts';

const skyHeight = 196;
const barHeight = 48;

export interface DayHeaderProps {
  readonly scrub: TimeScrubController;
  readonly almanac: DayAlmanac;
  readonly backLabel: string;
  /** Below the readout. */
  readonly children?: ReactNode;
}

/**
 * Each call makes new notifiers, so two skies don't share tones unless they are handed the same
 * object. Until a tone is set, the sky counts as dark and has no zenith colour.
 */
export const createSkyTones = (): SkyTones => ({
  isLight: new ValueNotifier(false),
  zenith: new ValueNotifier<Color | undefined>(undefined),
});

/** The sky at the top of a page, up to the edge of the screen, and the day below it. */
export function DayHeader({ tones, ...props }: DayHeaderProps & { readonly tones: SkyTones }) {
  const { scrub, almanac } = props;
  const { top } = useWindowData().padding;
  // The window's top inset is added to the sky, so the horizon keeps its distance from the inset's
  // lower edge: an inset of 47 puts it at 243.
  const horizon = top + skyHeight;
  return (
    <header>
      <div className={styles.sky} style={{ blockSize: horizon + belowHorizon }}>
        <DaySky scrub={scrub} days={almanac.skyDays} horizon={horizon} tones={tones} />
        <div className={styles.overSky}>
          <TopBar {...props} ink={useValue(tones.isLight) ? 'dark' : 'light'} />
        </div>
      </div>
      <DayReadout scrub={scrub} almanac={almanac} />
      {props.children}
    </header>
  );
}

/** The sky in a pane of its own, with the day on its ground. */
export function DayPane(props: DayHeaderProps) {
  const { scrub, almanac, children } = props;
  // Passing the function itself lets React call it for the first render only. The sky then keeps
  // the same notifiers for as long as the pane is mounted.
  const [tones] = useState(createSkyTones);
  const [pane, size] = useSize<HTMLDivElement>();
  const [caption, captionSize] = useSize<HTMLDivElement>();
  // Before the first measurement the height counts as 0, so the horizon starts at its lower limit
  // of 100 and moves once the sizes are known.
  const height = size?.height ?? 0;
  // The horizon lies at half the height unless the caption needs more room. In a pane of 600 with
  // a caption of 330, half is 300 but free is 246 less belowHorizon, so free decides.
  const free = height - 24 - (captionSize?.height ?? 172) - belowHorizon;
  return (
    <header className={styles.pane}>
      <TopBar {...props} />
      <div ref={pane} className={styles.ground}>
        <DaySky
          scrub={scrub}
          days={almanac.skyDays}
          horizon={Math.max(100, Math.round(Math.min(height / 2, free)))}
          tones={tones}
        />
        <div ref={caption} className={styles.caption}>
          <DayReadout scrub={scrub} almanac={almanac} />
          {children}
        </div>
      </div>
    </header>
  );
}

/**
 * The keys name the ink and not the sky: a light sky takes 'dark'. The glow has the opposite tone,
 * to set the letters off from whatever is painted behind them.
 */
const overSky = {
  dark: { ink: '#0b0a08', glow: 'rgb(255 251 242 / 0.278)' },
  light: { ink: '#fffbf2', glow: 'rgb(11 10 8 / 0.278)' },
} as const;

/** The way back, and from another day the way to now. */
function TopBar({
  scrub,
  backLabel,
  ink,
}: DayHeaderProps & { readonly ink?: keyof typeof overSky }) {
  const text = useText();
  const type = useType();
  const layer = useLayer();
  const skin = useSkin();
  // Whole days are compared, so moving through the hours of today doesn't bring up the button that
  // leads to now.
  const isToday = useScrubbed(scrub, () => scrub.dayNumber.value === scrub.today.value);
  // DayPane passes no ink, since its bar stands above the sky and not over it. The bar then takes
  // the skin's ink, and a transparent glow makes the shadow vanish.
  const colors = ink ? overSky[ink] : { ink: cssColor(skin.ink), glow: 'transparent' };
  return (
    <div
      className={styles.bar}
      style={{
        ...type.plain(15, { em: 0.15 }),
        minBlockSize: barHeight,
        color: colors.ink,
        textShadow: `0 0 8px ${colors.glow}`,
      }}
    >
      <Pressable className={styles.back} testId="day-back" onTap={() => layer?.dismiss()}>
        <Painted
          className={styles.chevron}
          width={14}
          height={14}
          paint={(pen, size) => paintGlowChevron(pen, size, colors)}
        />
        {backLabel}
      </Pressable>
      <span className={styles.space} />
      {!isToday && (
        <Pressable
          className={classNames(styles.now)}
          testId="day-sky-today"
          onTap={() => scrub.goToNow()}
        >
          {text('momentNowLabel')}
        </Pressable>
      )}
    </div>
  );
}
