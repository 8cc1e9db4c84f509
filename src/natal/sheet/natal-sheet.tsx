/*
 * Lets a birth be entered or edited on a dial inside a sheet. The clock owns the dial, and the
 * sliders and captions work on that one clock. The draft listens to its frames and takes over what
 * the user has set, and saving goes through clock and draft together. Layout is done in design
 * units 375 wide, with one scale derived from the window and the measured height of the column.
 * Saving answers the route with true, while Cancel dismisses the layer.
 */
import { type CSSProperties, useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { useText } from '#l10n/use-text.tsx';
import type { NatalSheetArgs } from '#services/natal-sheet-args.ts';
import { useAnswer } from '#services/routes.ts';
import { useServices } from '#services/use-services.ts';
import { cssColor } from '#ui/color/color.ts';
import { mixOklab, tripleOf, withOpacity } from '#ui/color/rgb-triple.ts';
import { classNames } from '#ui/controls/class-names.ts';
import { FittedFrame } from '#ui/controls/fitted-frame.tsx';
import { FittedText } from '#ui/controls/fitted-text.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { useAfterRouteSettled, useMotionSettings } from '#ui/motion/activity.tsx';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { useValue } from '#ui/use-value.ts';
import { CaptionLine } from '../dial/caption-line.tsx';
import { sheetDialLayout } from '../dial/dial-layout.ts';
import { PlateSlider, SkySlider, YearSlider } from '../dial/dial-sliders.tsx';
import type { SceneClock } from '../dial/scene-clock.ts';
import { useBirthDial } from '../dial/use-birth-dial.ts';
import { NatalDraft } from '../natal-draft.ts';
import { useBirthSaving } from '../use-birth-saving.ts';
import { draftNote } from '../year-notes.ts';
import { followDial } from './follow-dial.ts';
import styles from './natal-sheet.module.css';
import { savedTint } from './saved-tint.ts';

const designWidth = 375;
const designHeight = 546;
/** Above the sheet something of the page below stays in sight. */
const roomAbove = 22;
/**
 * In design units like the rest of the column; the side room of a wide window is passed to the
 * slider separately.
 */
const plateArea = { left: 0, top: 300, width: designWidth, height: 146 };
const sharpest = 3;

/** A birth, set on a dial and kept after a few turns. */
export function NatalSheet({ onSaved }: NatalSheetArgs) {
  const services = useServices();
  const text = useText();
  const type = useType();
  const layer = useLayer();
  const answer = useAnswer<'natalSheet'>();
  // Read once, so that the dial's starting point and the title do not change under the user when
  // the store does.
  const [entry] = useState(() => services.natal.shownEntry);
  const clock = useBirthDial(sheetDialLayout, entry, { awaitsStars: true });
  const draft = useDraft(clock);
  const { isSettled, isEngaged, hasDate } = useValue(clock.status);
  const column = useRef<HTMLDivElement>(null);
  const { scale, height, sideRoom } = useScale(column);
  // Canvas pixels per design unit. A pixel ratio of 2 at scale 1.04 gives 2.08; a ratio of 3 would
  // give 3.12 and is held at 3, which limits the cost of painting.
  const sharpness = Math.min(sharpest, devicePixelRatio * scale);

  useSkyTint(clock, column);
  const { active, onTop } = useMotionSettings();
  // The clock rests while something else lies on top of the sheet and goes on when the sheet is
  // uncovered.
  useEffect(() => {
    if (onTop) clock.resume();
    else clock.pause();
  }, [clock, onTop]);
  // The stars wait for the end of the opening, so their sweep is not spent while the sheet is
  // still moving.
  useAfterRouteSettled(() =>
    clock.act((dial) => {
      dial.stars.sweepIn(dial.nowMs);
    }),
  );

  // Runs once the birth is saved. The tint is taken from the dial and handed over before the
  // answer ends the route.
  const { canSave, save } = useBirthSaving(clock, draft, () => {
    onSaved?.(savedTint(clock.dial));
    answer(true);
  });
  // Empty while the dial is moving or untouched. A note that appears makes the column higher,
  // which useScale notices and fits into the window.
  const note = isEngaged && isSettled ? draftNote(draft, text) : '';

  return (
    <div className={styles.sheet} style={{ '--scale': scale, blockSize: height } as CSSProperties}>
      <div ref={column} className={styles.column} data-arrived={active || undefined}>
        <div className={styles.header} data-sheet-handle>
          <span className={styles.handle} />
          <FittedFrame>
            <Pressable
              className={styles.cancel}
              style={type.plain(15, { em: 0.1 })}
              testId="natal-sheet-cancel"
              onTap={() => layer?.dismiss()}
            >
              <FittedText>{text('cancelAction')}</FittedText>
            </Pressable>
            <h2 className={styles.title} style={type.display(17, { height: 1.2, em: 0.14 })}>
              <FittedFrame>
                <FittedText>{text(entry ? 'editBirthDetails' : 'natalEnterDetails')}</FittedText>
              </FittedFrame>
            </h2>
            <Pressable
              className={styles.save}
              style={type.plain(15, { em: 0.1 })}
              enabled={canSave}
              testId="natal-sheet-save"
              onTap={save}
            >
              <FittedText>{text('saveButtonLabel')}</FittedText>
            </Pressable>
          </FittedFrame>
        </div>
        <SkySlider
          clock={clock}
          testId="natal-sheet-sky"
          sharpness={sharpness}
          className={styles.sky}
        />
        <div className={styles.captions} data-sheet-handle>
          <CaptionLine
            clock={clock}
            place={0}
            size={26}
            largest={34}
            height={1.4}
            em={0.04}
            testId="natal-sheet-l1"
          />
          <CaptionLine
            clock={clock}
            place={1}
            size={15}
            largest={24}
            height={1.5}
            em={0.08}
            testId="natal-sheet-l2"
          />
        </div>
        <div className={styles.note} data-shown={note !== '' || undefined} role="status">
          <div className={styles.noteClip}>
            <p className={styles.noteText} style={type.plain(12, { height: 1.5 })}>
              <ChineseNames>{note}</ChineseNames>
            </p>
          </div>
        </div>
        <PlateSlider
          clock={clock}
          testId="natal-sheet-plate"
          sharpness={sharpness}
          area={plateArea}
          sideRoom={sideRoom}
          className={styles.plate}
        />
        <YearSlider
          clock={clock}
          testId="natal-sheet-years"
          sharpness={sharpness}
          className={styles.years}
        />
        <Pressable
          className={classNames(styles.chip, !isEngaged && styles.hidden)}
          style={type.plain(13, { height: 1.2, em: 0.08 })}
          aria-pressed={!hasDate}
          testId="natal-sheet-year-only"
          onTap={() => clock.act((dial) => dial.toggleYearOnly())}
        >
          <span className={styles.dot} />
          {text('yearOnly')}
        </Pressable>
      </div>
    </div>
  );
}

/** The sheet takes on a little of its sky. */
function useSkyTint(clock: SceneClock, column: { readonly current: HTMLElement | null }): void {
  // The colour goes to the nearest dialog around the column, which is the panel of the sheet's
  // frame; without such an element nothing is coloured. It is set directly on the element, because
  // rendering React for each frame of the dial would be costly.
  useEffect(() => {
    const card = column.current!.closest<HTMLElement>('[role="dialog"]');
    const tint = () => {
      // The dial must already have a frame when this effect first runs, as tint is called at once
      // and not just on later frames.
      const { palette, skyTone } = clock.dial.frame!.plate;
      // The skin's raised colour stays the base, with a share of 0.15 for the sky's tone, and full
      // opacity keeps the page below from showing through.
      const color = withOpacity(mixOklab(tripleOf(palette.raised), skyTone, 0.15), 1);
      if (card) card.style.backgroundColor = cssColor(color);
    };
    tint();
    return clock.frames.listen(tint);
  }, [clock, column]);
}

/** The birth as the dial has it. */
function useDraft(clock: SceneClock): NatalDraft {
  const services = useServices();
  // One draft for the life of the sheet; a new one on a later render would lose what has been set.
  const [draft] = useState(() => new NatalDraft(services, { editExisting: true }));
  // The stored entry is handed along for its exact time. With 7:25 stored, a dial set within the
  // same double-hour leaves 7:25 in the draft; another double-hour replaces the hour and drops the
  // minute. The returned function ends the listening.
  useEffect(() => followDial(draft, clock, services.natal.shownEntry), [draft, clock, services]);
  return draft;
}

/** How large the dial can be, and how high the sheet gets with all its words. */
function useScale(column: { readonly current: HTMLElement | null }) {
  const { size, padding } = useWindowData();
  // Stands in until the column is measured, which happens before the first paint.
  const [designed, setDesigned] = useState(designHeight);
  useLayoutEffect(() => {
    const element = column.current!;
    // offsetHeight ignores CSS transforms. It is taken as a height in design units and multiplied
    // by the scale below, so measuring a scaled height here would count the scale twice.
    const measure = () => setDesigned(element.offsetHeight);
    measure();
    // Notes that open and letters that wrap change the height without a change of the window.
    const observer = new ResizeObserver(measure);
    observer.observe(element);
    return () => observer.disconnect();
  }, [column]);
  return useMemo(() => {
    const room = size.height - padding.top - 8 - padding.bottom;
    const width = size.width - padding.left - padding.right;
    // The tightest of three limits wins. With a width of 390 and a room of 755 they are 1.04, 1.33
    // and 1.38, so the width decides. The last limit matters only once the column is higher than
    // 546 + 22 = 568; up to there a note takes up the spare room and the dial keeps its size.
    const scale = Math.min(width / designWidth, room / (designHeight + roomAbove), room / designed);
    // Design units left free on either side of the dial. A width of 600 with a room of 592 gives a
    // scale of about 1.04 and some 100 units per side; where the width decides, it is 0.
    const sideRoom = Math.max(0, (width / scale - designWidth) / 2);
    // The lower padding is added unscaled, as it is given in window pixels, so the sheet's ground
    // reaches the window's edge.
    return { scale, height: designed * scale + padding.bottom, sideRoom };
  }, [size, padding, designed]);
}
