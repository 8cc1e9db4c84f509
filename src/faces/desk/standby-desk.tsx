/*
 * Lays a clock face and its controls over the home tab while the device stands half open in
 * landscape. useDesk reports fold, foreground, permission and the stay-awake switch to one
 * DeskState, and the view it gives back decides what is drawn. Touches, taps on the face and the
 * switcher call back into that same state. The face itself comes from the preferences, and its
 * frame is made anew with each minute of the view.
 */
import { type RefObject, useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { joinSpokenParts } from '#l10n/join-spoken-parts.ts';
import { useText } from '#l10n/use-text.tsx';
import type { DeskFrame } from '#services/desk-frame.ts';
import { keepChange } from '#services/keep-change.ts';
import { useServices } from '#services/use-services.ts';
import { type DeskFormId, readDeskForm, saveDeskForm } from '#store/settings/desk-form.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import {
  freeAreasAvoidingDisplayFeatures,
  heightOf,
  isHalfOpenLandscape,
  type Rectangle,
  widthOf,
} from '#ui/layout/device-layout.ts';
import { useDeviceLayout } from '#ui/layout/use-device-layout.tsx';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { ActivityScope, useMotionSettings } from '#ui/motion/activity.tsx';
import { useReducedMotion } from '#ui/motion/reduced-motion.ts';
import { FailureBoundary } from '#ui/pages/failure-boundary.tsx';
import { type FocusPlace, placeOf, returnFocus } from '#ui/pages/focus.ts';
import { useBackLevel } from '#ui/pages/use-back-level.ts';
import { useSkin } from '#ui/skin/use-skin.ts';
import { SpokenStatus } from '#ui/text/spoken-status.tsx';
import { useListenable, useValue } from '#ui/use-value.ts';
import styles from './desk.module.css';
import { DeskComposition } from './desk-composition.tsx';
import type { DeskForm } from './desk-form.ts';
import { DeskFormSwitcher } from './desk-form-switcher.tsx';
import { deskFormOf } from './desk-forms.ts';
import { DeskIcon } from './desk-icon.tsx';
import type { WakePhase } from './desk-plan.ts';
import { DeskState, type DeskView } from './desk-state.ts';

/** Lies over the main pages of a phone that stands half open on its side. */
export function StandbyDesk() {
  const { shell } = useServices();
  const [desk, view] = useDesk();
  const root = useRef<HTMLDivElement>(null);
  // `touch` is handed over as a bare function: it must work without its object, and stay the same
  // between renders, or the listeners are set anew each time.
  useTouches(root, view.isOpen, desk.touch);
  // A layout effect, so the shell knows before the change is painted. The cleanup matters when the
  // desk goes away while covering: the shell would otherwise stay marked as covered.
  useLayoutEffect(() => {
    shell.isCovered.value = view.isCovered;
    return () => {
      shell.isCovered.value = false;
    };
  }, [shell, view.isCovered]);

  return (
    <div ref={root} className={styles.desk}>
      {view.isOpen && <OpenDesk desk={desk} view={view} />}
    </div>
  );
}

function useDesk(): [DeskState, DeskView] {
  const { platform, settings, shell } = useServices();
  // The state initialiser keeps one DeskState over all renders; a new one would forget the phase
  // and an open switcher.
  const [desk] = useState(() => new DeskState(platform));
  const { onTop } = useMotionSettings();
  const isAtHome = useValue(shell.currentTab) === 'home';
  // The shell holds a function that makes moments. While there is none the desk may not come,
  // since useFrame would have nothing to draw.
  const mayCome = useValue(shell.deskMoment) !== undefined;
  const isFolded = isHalfOpenLandscape(useDeviceLayout());
  const isInFront = useValue(platform.lifecycle.state) === 'resumed';
  useListenable(settings.switches.deskAwake);
  const keepsAwake = settings.switches.deskAwake.isOn;
  const isAllowed = onTop && isAtHome && mayCome;
  // Runs before paint and only when one of the flags has changed. The arrow passes on what
  // `follow` returns, so that must be nothing or a cleanup function.
  useLayoutEffect(
    () => desk.follow({ isFolded, isInFront, isAllowed, keepsAwake }),
    [desk, isFolded, isInFront, isAllowed, keepsAwake],
  );
  // Kept apart from the effect above, whose flags change often: the state must survive those
  // changes and end only with the component.
  useEffect(() => () => desk.dispose(), [desk]);
  return [desk, useValue(desk.view)];
}

/** Keys count as touches; whoever uses them sees where the focus is. */
function useTouches(
  root: RefObject<HTMLElement | null>,
  isWanted: boolean,
  onTouch: () => void,
): void {
  // The listeners are there only while the desk is open, and one abort takes off all three.
  useEffect(() => {
    if (!isWanted) return;
    const ends = new AbortController();
    const heed = ({ type }: Event) => {
      // A key sets the mark and a pointer clears it. An input event doesn't tell which of the two
      // caused it, so it leaves the mark alone but still counts as a touch.
      if (type !== 'input') root.current?.toggleAttribute('data-by-keys', type === 'keydown');
      onTouch();
    };
    // Listening on the window in the capture phase hears an event before any element inside can
    // stop it.
    for (const kind of ['pointerdown', 'keydown', 'input'])
      addEventListener(kind, heed, { capture: true, signal: ends.signal });
    return () => ends.abort();
  }, [root, isWanted, onTouch]);
}

interface OpenDeskProps {
  readonly desk: DeskState;
  readonly view: DeskView;
}

function OpenDesk({ desk, view }: OpenDeskProps) {
  const text = useText();
  const { settings } = useServices();
  const { preferences } = settings;
  useListenable(preferences.changes);
  const id = readDeskForm(preferences);
  // The switch button, the notice and the switcher all take their places from this rectangle.
  const free = freeAreasAvoidingDisplayFeatures(useDeviceLayout());
  useBackLevel(view.isSwitcherOpen, desk.closeSwitcher);

  const choose = (chosen: DeskFormId) => {
    // The switcher closes at once and doesn't wait for the save. The new face follows when the
    // preferences report their change.
    desk.closeSwitcher();
    void keepChange(saveDeskForm(preferences, chosen));
  };
  // Undefined while the phase is running, which leaves out the visible notice and empties the
  // spoken one. The spoken one doesn't depend on isCovered, so it is said even where the visible
  // one is held back.
  const notice = noticeTexts[view.phase];
  return (
    <>
      {view.showsFace && <Face desk={desk} view={view} form={deskFormOf(id)} />}
      {/* The second tap of a quick pair isn't meant for what has just come back. */}
      {view.controls === 'revealing' && <div className={styles.beside} />}
      {view.isCovered && !view.isSwitcherOpen && (
        <SwitchButton free={free} onTap={desk.openSwitcher} />
      )}
      {/* Over the home screen it would hide a title for as long as the phone is folded. */}
      {notice && view.isCovered && <Notice free={free}>{text(notice)}</Notice>}
      <SpokenStatus>{notice && text(notice)}</SpokenStatus>
      {view.isCovered && view.isSwitcherOpen && (
        <>
          {/* biome-ignore lint/a11y: keys have Escape, and a screen reader the button */}
          <div className={styles.beside} onClick={desk.closeSwitcher} />
          <div className={styles.switcher} style={switcherPlace(free)}>
            <DeskFormSwitcher chosen={id} onChoose={choose} onClose={desk.closeSwitcher} />
          </div>
        </>
      )}
    </>
  );
}

/**
 * `satisfies` asks for an entry for each phase, and `as const` keeps the keys literal, so that
 * they can be passed to text().
 */
const noticeTexts = {
  running: undefined,
  lastMinute: 'displayWakeEndsSoon',
  ended: 'displayWakeEnded',
} as const satisfies Readonly<Record<WakePhase, string | undefined>>;

/**
 * Sits at the lower edge of the free area with 8 pixels around it, at most 284 high. An area 400
 * wide and 500 high that ends at 500 gives a width of 384, a height of 284 and a top of 208. In an
 * area less than 16 high or wide the size stops at 0 instead of going negative.
 */
const switcherPlace = (free: Rectangle) => {
  const height = Math.max(0, Math.min(heightOf(free), 300) - 16);
  return {
    left: free.left + 8,
    width: Math.max(0, widthOf(free) - 16),
    top: free.bottom - 8 - height,
    height,
  };
};

interface NoticeProps {
  readonly free: Rectangle;
  readonly children: string;
}

/**
 * For the eye only: it is hidden from screen readers because OpenDesk passes the same words to
 * SpokenStatus.
 */
function Notice({ free, children }: NoticeProps) {
  const type = useType();
  const place = { left: free.left + 12, top: free.top + 8, width: widthOf(free) - 24 };
  return (
    <p
      className={styles.notice}
      style={{ ...type.plain(13), ...place }}
      aria-hidden
      data-testid="lianpan-wake-message"
    >
      <span>{children}</span>
    </p>
  );
}

/** Larger words would reach into the face. */
const mostForWords = 1.3;

interface SwitchButtonProps {
  readonly free: Rectangle;
  readonly onTap: () => void;
}

function SwitchButton({ free, onTap }: SwitchButtonProps) {
  const text = useText();
  const type = useType();
  // `bottom` counts from the lower edge of the screen while free.bottom counts from the top, hence
  // the full height. With a height of 800 and free.bottom at 780 the button sits 28 up, 8 above
  // the end of the free area.
  const { size } = useDeviceLayout();
  const { textScale } = useWindowData();
  // Also the accessible name, so the button keeps one when large text leaves only its icon.
  const label = text('chooseDisplay');
  return (
    <Pressable
      className={styles.switch}
      style={{ ...type.plain(14), left: free.left + 12, bottom: size.height - free.bottom + 8 }}
      aria-label={label}
      testId="lianpan-open-switcher"
      onTap={onTap}
    >
      <DeskIcon name="switch" />
      {textScale <= mostForWords && label}
    </Pressable>
  );
}

interface FaceProps extends OpenDeskProps {
  readonly form: DeskForm;
}

/** The face of the desk: a button that brings the home screen back. */
function Face({ desk, view, form }: FaceProps) {
  const text = useText();
  const layer = useRef<HTMLDivElement>(null);
  const button = useRef<HTMLButtonElement>(null);
  const opener = useRef<FocusPlace>([]);
  const frame = useFrame(view.minute);
  const { isCovered } = view;
  // Runs after the commit that takes `inert` off the layer; an inert button couldn't take the
  // focus.
  useLayoutEffect(() => {
    if (!isCovered) return;
    // Has to be noted before the focus moves, or the place to return to would be the face's own
    // button.
    opener.current = placeOf(document.activeElement);
    button.current?.focus({ preventScroll: true });
  }, [isCovered]);
  // Stands below the hooks, which React must meet in the same order at every render.
  if (!frame) return null;

  // Serves fingers and keys alike, because a click on the button inside bubbles up to the layer. A
  // click made by a key has a detail of 0, one made by a pointer 1 or more.
  const tap = ({ detail }: { readonly detail: number }) => {
    desk.tapFace();
    // A finger is on what it wants next, and needs no keyboard.
    const byKeys = detail === 0;
    // The timeout lets the view that follows from tapFace be rendered before the focus goes back.
    // By then the face may be gone, and layer.current is null.
    if (byKeys) setTimeout(() => layer.current && returnFocus(layer.current, opener.current));
  };
  const spoken = form.speak(text, frame);
  return (
    <>
      {/* biome-ignore lint/a11y: keys and screen readers have the button */}
      <div
        ref={layer}
        className={styles.face}
        data-noticed={view.phase !== 'running' || undefined}
        data-shown={isCovered || undefined}
        inert={!isCovered || view.isSwitcherOpen}
        data-testid="lianpan-surface"
        onClick={tap}
      >
        <Pressable
          ref={button}
          press={false}
          className={styles.bringsBack}
          aria-label={joinSpokenParts(text, [spoken, text('deskShowControls')])}
          data-first-focus
        />
        <ActivityScope active={view.moves}>
          <div aria-hidden>
            <FailureBoundary screen="homeMethod">
              <DeskComposition form={form} frame={frame} />
            </FailureBoundary>
          </div>
        </ActivityScope>
      </div>
      {/* A screen that stays on all night is no wish to hear the hours. */}
      {view.phase !== 'ended' && (
        <NewHour branch={frame.moment.pillars.hourBranch}>{spoken}</NewHour>
      )}
    </>
  );
}

/** The face is heard once, by its button, and then with each new double-hour. */
function NewHour({ branch, children }: { readonly branch: number; readonly children: string }) {
  // The double-hour in which this was mounted stays unspoken here, as the button already says it.
  // After the `ended` phase the component is mounted anew and starts again with the hour of that
  // moment.
  const first = useRef(branch);
  // Holds the words from the first render of a double-hour. The children contain the clock and
  // change each minute, so passing them straight on would have every minute spoken.
  const said = useRef({ branch, text: children });
  // Written during render, so the new words are already in what this same render returns.
  if (said.current.branch !== branch) said.current = { branch, text: children };
  return <SpokenStatus>{branch === first.current ? undefined : said.current.text}</SpokenStatus>;
}

function useFrame(minute: number): DeskFrame | undefined {
  const { shell } = useServices();
  const shownSkin = useSkin();
  // While one skin blends into another the face takes the final one at once, and isn't painted
  // anew for each shade between.
  const skin = shownSkin.blend?.to ?? shownSkin;
  const isStill = useReducedMotion();
  // Without this function there is no moment, and the frame is undefined too. `minute` isn't read
  // below, but it is what makes the memo ask for a new moment.
  const momentNow = useValue(shell.deskMoment);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each minute has another moment
  const moment = useMemo(() => momentNow?.(), [momentNow, minute]);
  // The frame stays the same object until one of its parts changes, so opening the switcher, for
  // example, doesn't hand the face a new one.
  return useMemo(() => moment && { ...moment, skin, isStill }, [moment, skin, isStill]);
}
