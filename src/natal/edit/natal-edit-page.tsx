/*
 * Draws the page on which a birth is entered or changed, and connects the dial with the draft that
 * will be saved. Turning the dial moves the clock's state; each frame the user has touched is
 * copied into the draft, and the sheets for time and place work on the same clock and draft. React
 * redraws only for settled states and slow details, while the colours that change with each frame
 * are written straight to the page's element. Saving closes the page and shows a notice.
 */
import { type ReactNode, useEffect, useMemo, useRef, useState, useSyncExternalStore } from 'react';
import { RichText } from '#l10n/rich-text.tsx';
import { useText } from '#l10n/use-text.tsx';
import type { NatalEditArgs } from '#services/natal-edit-args.ts';
import { useServices } from '#services/use-services.ts';
import { cssColor } from '#ui/color/color.ts';
import { withOpacity } from '#ui/color/rgb-triple.ts';
import { FittedText } from '#ui/controls/fitted-text.tsx';
import { BackButton } from '#ui/controls/icon-button.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { atMost, useType } from '#ui/controls/use-type.ts';
import { Icon } from '#ui/icons/icon.tsx';
import { isLandscape, isShortWindow } from '#ui/layout/device-layout.ts';
import { useDeviceLayout, useIsWideLandscapeView } from '#ui/layout/use-device-layout.tsx';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { useAfterRouteSettled, useMotionSettings } from '#ui/motion/activity.tsx';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { showToast } from '#ui/sheets/toast.ts';
import { statusBarTint } from '#ui/skin/status-bar.ts';
import { useValue } from '#ui/use-value.ts';
import { birthplaceLabel } from '../birth-summary.ts';
import { CaptionLine } from '../dial/caption-line.tsx';
import { PlateSlider, SkySlider, YearSlider } from '../dial/dial-sliders.tsx';
import type { SceneClock } from '../dial/scene-clock.ts';
import { useBirthDial } from '../dial/use-birth-dial.ts';
import { NatalDraft } from '../natal-draft.ts';
import { useBirthShare } from '../share/use-birth-share.tsx';
import { SkyGlow } from '../sky/sky-glow.tsx';
import { useBirthSaving } from '../use-birth-saving.ts';
import { useCities } from '../use-cities.ts';
import { draftNote } from '../year-notes.ts';
import { BirthHint } from './birth-hint.tsx';
import { type PlacedEditLayout, placeEditLayout } from './edit-layout.ts';
import { followExactDial } from './follow-exact-dial.ts';
import styles from './natal-edit-page.module.css';
import { useBirthPlaceSheets } from './use-birth-place-sheets.tsx';
import { birthZoneText, zonePlaceName } from './zone-texts.ts';

/**
 * Caps the pixels drawn for each unit of the layout. A screen ratio of 3 at a scale of 1.2 would
 * ask for 3.6 and gets 3, which bounds the work of every frame.
 */
const sharpest = 3;

/** The whole of a birth on one page: its day on the plate, its hour in the sky, and its place. */
export function NatalEditPage({ editExisting = false, askPlace = false }: NatalEditArgs) {
  const services = useServices();
  const text = useText();
  const type = useType();
  const layer = useLayer();
  // Read once, when the page opens. The dial's start and the comparison in followExactDial both
  // refer to this entry, so it must not change when the store does, for example on saving.
  const [kept] = useState(() => (editExisting ? services.natal.shownEntry : undefined));
  const { layout, scale, left, top, sideRoom } = useEditLayout();
  const clock = useBirthDial(layout.dial, kept, { sleepsWhenEmpty: false });
  // The initializer makes one draft for the life of the page. A new one on each drawing would lose
  // what the user has set.
  const [draft] = useState(() => new NatalDraft(services, { editExisting }));
  // followExactDial returns the function that stops listening, which React calls when the page
  // goes. Until the dial is touched nothing is copied, so opening a kept birth doesn't by itself
  // alter its draft.
  useEffect(() => followExactDial(draft, clock, kept), [draft, clock, kept]);
  // The draft is a plain object that React doesn't watch. This call makes the page draw again, and
  // with it the line about the zone.
  useDraftDetails(draft);
  const { isSettled, hasDate } = useValue(clock.status);
  const { openTimeSheet, pickCity } = useBirthPlaceSheets(clock, draft);
  const { isOpen: isSharing, openShare, sheet: shareSheet } = useBirthShare(clock, draft);
  const page = useRef<HTMLDivElement>(null);
  usePageTint(clock, page);
  // Waits until the page has come to rest before anything opens above it. The time sheet comes
  // first and the city search second, so closing the search leads back to the time sheet. Without
  // a date neither is opened.
  useAfterRouteSettled(() => {
    if (!askPlace || !clock.dial.hasDate) return;
    openTimeSheet();
    void pickCity();
  });

  // The callback belongs to a save that succeeded. When the birth can't be kept, the page stays
  // open with the draft as it was, and the user can save again.
  const { canSave, save } = useBirthSaving(clock, draft, () => {
    layer?.close();
    showToast((words) => words('natalSavedNotice'));
  });
  // Notes are left out while the dial moves, as they would otherwise change with every year that
  // passes by.
  const note = isSettled ? draftNote(draft, text) : '';
  const sharpness = Math.min(sharpest, devicePixelRatio * scale);
  const dialParts = { clock, sharpness };

  // All positions below are in layout units. The canvas around them is scaled as a whole, so no
  // part may apply the scale itself.
  const { dial, bar, plate, captions, captionTop, chips } = layout;
  return (
    <div ref={page} className={styles.page}>
      <div className={styles.stage} data-behind={isSharing || undefined} inert={isSharing}>
        <div
          className={styles.canvas}
          style={{ left, top, width: dial.width, height: layout.height, scale: `${scale}` }}
        >
          <div className={styles.bar} style={bar}>
            <BackButton />
            <h1 className={styles.title} style={type.display(20, { height: 1.2, em: 0.14 })}>
              <FittedText>{text(kept ? 'editBirthDetails' : 'natalEnterDetails')}</FittedText>
            </h1>
            <Pressable
              className={styles.save}
              style={atMost('22px', type.plain(17, { em: 0.04 }))}
              enabled={canSave}
              press={{ scale: 0.97 }}
              testId="natal-edit-save-btn"
              onTap={save}
            >
              <FittedText>{text('saveButtonLabel')}</FittedText>
            </Pressable>
          </div>
          <SkyGlow {...dialParts} />
          <Part left={dial.sky.left} top={dial.sky.top}>
            <SkySlider {...dialParts} testId="birth-sky-window" />
          </Part>
          <div
            className={styles.captions}
            style={{ left: captions.left, width: captions.width, top: captionTop }}
          >
            <CaptionLine {...captionOf(clock, 0)} />
            <CaptionLine {...captionOf(clock, 1)} />
            <Pressable
              className={styles.zone}
              style={atMost('15px', type.plain(13, { height: 1.2, em: 0.04 }))}
              data-shown={hasDate || undefined}
              enabled={hasDate}
              aria-hidden={!hasDate}
              testId="natal-field-timezone"
              onTap={() => {
                services.sound.selectionHaptic();
                openTimeSheet();
              }}
            >
              <FittedText>
                <ZoneLine clock={clock} draft={draft} />
              </FittedText>
            </Pressable>
          </div>
          <Part left={plate.left} top={plate.top}>
            <PlateSlider {...dialParts} area={plate} sideRoom={sideRoom} testId="birth-sky-plate" />
          </Part>
          <BirthHint layout={layout}>{note}</BirthHint>
          <Part left={dial.years.left} top={dial.years.top}>
            <YearSlider {...dialParts} testId="birth-sky-years" />
          </Part>
          <div className={styles.chips} style={chips}>
            <Pressable
              className={styles.chip}
              style={type.plain(13, { height: 1.2, em: 0.08 })}
              aria-pressed={!hasDate}
              testId="birth-sky-year-only"
              onTap={() => clock.act((state) => state.toggleYearOnly())}
            >
              <span className={styles.dot} />
              {text('yearOnly')}
            </Pressable>
            <Pressable
              className={styles.chip}
              style={type.plain(13, { height: 1.2, em: 0.08 })}
              aria-expanded={isSharing}
              testId="birth-sky-share"
              onTap={openShare}
            >
              <Icon name="share" size={15} />
              {text('shareAction')}
            </Pressable>
          </div>
        </div>
      </div>
      {shareSheet}
    </div>
  );
}

/**
 * The index is the caption's place: the first line is the larger one. Both give a largest size
 * beyond which the text doesn't grow.
 */
const captionLooks = [
  { size: 30, largest: 34, height: 1.4, em: 0.04 },
  { size: 17, largest: 22, height: 1.4, em: 0.08 },
] as const;

/**
 * Test ids count from one while places count from zero, so place 0 becomes birth-sky-l1.
 */
const captionOf = (clock: SceneClock, place: 0 | 1) => ({
  clock,
  place,
  testId: `birth-sky-l${place + 1}`,
  ...captionLooks[place],
});

interface PartProps {
  readonly left: number;
  readonly top: number;
  readonly children: ReactNode;
}

/**
 * Puts a slider at its place in the layout through an element of its own, so the sliders needn't
 * know where they lie.
 */
const Part = ({ left, top, children }: PartProps) => (
  <div className={styles.part} style={{ left, top }}>
    {children}
  </div>
);

interface ZoneLineProps {
  readonly clock: SceneClock;
  readonly draft: NatalDraft;
}

/** By which clocks the birth is told, and where it was. */
function ZoneLine({ clock, draft }: ZoneLineProps) {
  const text = useText();
  const { platform } = useServices();
  const { timezone, birthplace } = draft.fields;
  // The list of cities is asked for only when there is a birthplace to name. The hook itself has
  // to run in either case, before the early return, because React needs the same hooks on every
  // drawing.
  const cities = useCities(birthplace !== undefined);
  if (!birthplace)
    return (
      <>
        {birthZoneText(text, timezone, clock.dial.selection, { device: platform.zone })}{' '}
        <span aria-hidden="true">›</span>
      </>
    );
  // The list may not have arrived yet, or not at all. The country is then undefined, and the line
  // is still drawn with what the birthplace and zone alone can tell.
  const country = cities?.cityById(birthplace.cityId)?.countryCode;
  const placeName = zonePlaceName(text, timezone, { cities, country });
  const zoneText = <bdi className={styles.place}>{birthplaceLabel(text, birthplace, cities)}</bdi>;
  return (
    <>
      <RichText message="zoneTimeCaption" values={{ placeName, zoneText }} />{' '}
      <span aria-hidden="true">›</span>
    </>
  );
}

/** Draws the page again when more changed than the days and years that race by. */
function useDraftDetails(draft: NatalDraft): void {
  // listen is bound because React calls it without its object. useMemo keeps the bound function
  // the same between drawings; a new one each time would make React stop and start listening
  // again.
  useSyncExternalStore(
    useMemo(() => draft.listen.bind(draft), [draft]),
    () => {
      // The snapshot is a string, so equal details compare as equal and cause no drawing. Missing
      // values become empty: hour 12 in Asia/Shanghai with city 7 and no minute gives
      // "12,,Asia/Shanghai,7". Year, month and day are left out on purpose, since they change too
      // often while the dial turns.
      const { hour, minute, timezone, birthplace } = draft.fields;
      return [hour, minute, timezone, birthplace?.cityId].join();
    },
  );
}

function useEditLayout(): PlacedEditLayout {
  const { size, padding } = useWindowData();
  const device = useDeviceLayout();
  const isWideView = useIsWideLandscapeView();
  // A short window lying on its side, such as a phone held across, also gets the wide layout, even
  // when the general test for wide views says no.
  const isWide = isWideView || (isShortWindow(device) && isLandscape(device));
  const { width, height } = size;
  const { left, top, right, bottom } = padding;
  // The dependencies are the single numbers, not the objects that hold them, so a new size object
  // with the same values doesn't place everything again.
  return useMemo(
    () => placeEditLayout({ width, height }, { left, top, right, bottom }, isWide),
    [width, height, left, top, right, bottom, isWide],
  );
}

/** The page has the colour of its sky, and steps back a little while the dial is turned. */
function usePageTint(clock: SceneClock, page: { readonly current: HTMLElement | null }): void {
  const { active } = useMotionSettings();
  useEffect(() => {
    // Remembers what was last written. Frames may come many times a second, and most styles
    // needn't be touched again when colour and opacities are unchanged.
    let shown = '';
    const paint = () => {
      const { background, opacity } = clock.dial.frame!;
      // The page's ground is made fully opaque, whatever opacity the frame's background carries.
      const color = withOpacity(background, 1);
      const next = `${color} ${opacity.captions} ${opacity.controls}`;
      if (next === shown) return;
      shown = next;
      const { style } = page.current!;
      style.backgroundColor = cssColor(color);
      style.setProperty('--captions', `${opacity.captions}`);
      style.setProperty('--controls', `${opacity.controls}`);
      // Only an active page may colour the status bar, as the bar is shared with whatever else is
      // on screen.
      if (active) statusBarTint.value = color;
    };
    // Paints once at the start, because a dial at rest may send no frame for a while.
    paint();
    const stopListening = clock.frames.listen(paint);
    // Gives the status bar back as well as ending the listening. When active changes, this runs
    // before the effect starts anew, so a page that is no longer active leaves no tint behind.
    return () => {
      stopListening();
      statusBarTint.value = undefined;
    };
  }, [clock, page, active]);
}
