/*
 * Lays out a settings page: a bar with the way back and the actions, a large title, and the
 * sections below. The device layout and whether the page stands in a pane decide the side inset,
 * which reaches the style sheet as custom properties. The same facts decide whether there is a way
 * back and how it is labelled. On a page that is still coming in, the sections are added one by
 * one after the title. In the tabletop posture a gap after the first section makes room for the
 * fold, and a band is drawn over it.
 */
import {
  Children,
  type CSSProperties,
  createContext,
  type ReactNode,
  useContext,
  useEffect,
  useMemo,
  useState,
} from 'react';
import { Icon } from '../../icons/icon.tsx';
import {
  bodyRect,
  type DeviceLayout,
  horizontalHingeFeature,
  isWideLayout,
  widthOf,
  windowSizeClassOf,
} from '../../layout/device-layout.ts';
import { TopFade } from '../../layout/top-fade.tsx';
import {
  useDeviceLayout,
  useHasLayoutOverride,
  useIsTabletopPosture,
} from '../../layout/use-device-layout.tsx';
import { useWindowData } from '../../layout/window-data.tsx';
import { everyFrame } from '../../motion/frame-loop.ts';
import { useCanClose, useLayer } from '../../pages/layer-host.tsx';
import { classNames } from '../class-names.ts';
import { FittedText } from '../fitted-text.tsx';
import { BackButton } from '../icon-button.tsx';
import { Pressable } from '../pressable.tsx';
import { useType } from '../use-type.ts';
import styles from './settings.module.css';

/** The title of the page at the root of a detail pane, for the way back to it. */
export const SettingsDetailTitleScope = createContext<string | undefined>(undefined);
const useSettingsDetailTitle = (): string | undefined => useContext(SettingsDetailTitleScope);

const comfortableWidth = 560;
const margin = 20;

/**
 * Beyond 560 the extra width is shared by both sides: a width of 800 gives 20 + 120 = 140, and 360
 * gives just 20.
 */
const narrowInset = (width: number): number => margin + Math.max(0, (width - comfortableWidth) / 2);

/**
 * Holds the content to 1040 where there is room: an inner width of 1200 leaves 80 a side. At 1100
 * that would be 30, so the minimum of 32 or 48 applies.
 */
const wideInset = (layout: DeviceLayout, innerWidth: number): number =>
  Math.max(windowSizeClassOf(layout) === 'large' ? 48 : 32, (innerWidth - 1040) / 2);

/** Panes side by side have margins around them; one above the other they reach the edges. */
function paneInset({ postureOverride, size }: DeviceLayout): number {
  return postureOverride === 'tabletop' ? narrowInset(size.width) : 0;
}

interface SettingsPageProps {
  readonly title: string;
  readonly titleColor?: string;
  /** The sections, one below the other. */
  readonly children: ReactNode;
  /** At the end of the bar above the title. */
  readonly actions?: ReactNode;
  /**
   * Has no effect inside a pane or on a layout that isn't wide; centring the title depends on it
   * too.
   */
  readonly wideInsets?: boolean;
  readonly centreTitle?: boolean;
  readonly backLabel?: string;
}

/** A full page with a short bar, a large title and sections, as all settings have it. */
export function SettingsPage(props: SettingsPageProps) {
  const { title, titleColor, children, actions, wideInsets, centreTitle } = props;
  const type = useType();
  const layout = useDeviceLayout();
  const { padding } = useWindowData();
  const inPane = useHasLayoutOverride();
  const detailTitle = useSettingsDetailTitle();
  const canClose = useCanClose();
  // Turning the children into an array drops null and false, so a section left out by a condition
  // takes no frame and no place in the count.
  const sections = useMemo(() => Children.toArray(children), [children]);
  const built = useBuiltCount(sections.length);

  const wide = wideInsets === true && !inPane && isWideLayout(layout);
  const side = inPane
    ? paneInset(layout)
    : wide
      ? wideInset(layout, layout.size.width - padding.left - padding.right)
      : narrowInset(widthOf(bodyRect(layout)));
  // The bar starts further out than the text: a narrow side of 140 gives 120, a wide one of 80
  // gives 74. In a pane with a side of 0 it stops at 0 instead of going negative.
  const barInset = Math.max(0, side - (wide ? 6 : margin));
  const backLabel = props.backLabel ?? (inPane ? detailTitle : undefined);
  // In a pane the way back appears only with a label, either the page's own or the title from the
  // scope; outside a pane, being able to close is enough.
  const showBack = canClose && (!inPane || backLabel !== undefined);

  const fold = horizontalHingeFeature(layout)?.bounds;
  const isTabletop = useIsTabletopPosture();
  // At least as high as the fold, or 40 without one. A fold from 400 to 420 gives the larger of 20
  // and 130, so 130.
  const spacer = Math.max(fold ? fold.bottom - fold.top : 40, fold ? fold.bottom - 290 : 0);
  const style = { '--side': `${side}px`, '--bar-inset': `${barInset}px` } as CSSProperties;

  return (
    <div className={styles.frame}>
      <div className={classNames(styles.page, inPane && styles.inPane)} style={style}>
        <TopFade underStatusBar />
        <div className={styles.content}>
          <div className={styles.header}>
            {showBack && <PageBack label={backLabel} />}
            <span className={styles.headerSpace} />
            {actions}
          </div>
          <h1
            className={classNames(styles.title, wide && centreTitle && styles.centred)}
            style={{ ...type.display(28, { height: 1.3, em: 0.14 }), color: titleColor }}
            data-testid="profile-subpage-title"
          >
            <FittedText lines={3} wholeWords>
              {title}
            </FittedText>
          </h1>
          {sections.slice(0, built).map((section, place) => (
            <div key={place}>
              {place === 1 && isTabletop && <div style={{ height: spacer }} />}
              <div className={styles.section}>{section}</div>
            </div>
          ))}
        </div>
      </div>
      {isTabletop && fold && (
        <div
          className={styles.foldBand}
          style={{ top: fold.top, height: fold.bottom - fold.top }}
          data-testid="tabletop-fold-division"
        />
      )}
    </div>
  );
}

/** A page comes in with its title. Its sections follow one a frame, so that nothing holds it up. */
function useBuiltCount(count: number): number {
  const layer = useLayer();
  // Read only at the first render: a page that isn't coming in shows all its sections at once.
  const [built, setBuilt] = useState(() => (layer?.phase === 'coming' ? 0 : count));
  useEffect(() => {
    if (built >= count) return;
    // Each new count runs the effect again, which asks for the next frame: three sections go 0, 1,
    // 2, 3. Sections added later follow in the same way.
    return everyFrame(() => {
      setBuilt(built + 1);
      return false;
    });
  }, [built, count]);
  return built;
}

function PageBack({ label }: { readonly label?: string }) {
  const layer = useLayer();
  const type = useType();
  if (label === undefined) return <BackButton />;
  return (
    <Pressable
      data-back
      className={styles.labelledBack}
      style={type.plain(13)}
      onTap={() => layer?.dismiss()}
    >
      <Icon name="back" />
      {label}
    </Pressable>
  );
}
