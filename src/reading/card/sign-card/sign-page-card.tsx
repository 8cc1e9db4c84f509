/*
 * Puts a sign's card together: it gathers the kept record, the note's draft and the layouts of
 * both faces, and owns the reveal of the hexagrams and the turn. The face state passed in says
 * which side should show; a layout effect compares it with the side last acted on and sets the
 * flip going, which draws on the elements without a render. Side by side both faces lie open, so
 * there is no turn and the reveal doesn't wait. The back is mounted when it is needed or when
 * there is time to spare. Through the handle, others have a face painted elsewhere.
 */
import {
  type Ref,
  startTransition,
  useCallback,
  useEffect,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { inSpareTime } from '#platform/spare-time.ts';
import { signCard } from '#services/sign-paper.ts';
import type { RevealPlay } from '#services/sign-viewer-args.ts';
import { useServices } from '#services/use-services.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import { useUiLanguage } from '#ui/controls/use-type.ts';
import { useDeviceLayout } from '#ui/layout/use-device-layout.tsx';
import { drawThisFrame } from '#ui/motion/frame-loop.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { useListenable } from '#ui/use-value.ts';
import { placeBack } from '../drawing/back-layout.ts';
import { natalStarNameOf } from '../drawing/casting-mark.ts';
import { paintBack } from '../drawing/paint-back.ts';
import { paintFront } from '../drawing/paint-front.ts';
import { HexagramReveal } from '../reveal/hexagram-reveal.ts';
import { cardBox } from '../viewer/full-sign-layout.ts';
import type { SignFaceState } from '../viewer/sign-face-state.ts';
import { type BackActions, BackFace, useBackLayout } from './back-face.tsx';
import { CardFlip } from './card-flip.ts';
import { type CardShape, followHeight } from './card-shape.ts';
import { canvasDensity } from './face-canvas.tsx';
import { FrontFace, useFrontLayout } from './front-face.tsx';
import styles from './sign-card.module.css';
import { useNoteDraft } from './use-note-draft.ts';
import { useSignRecord } from './use-sign-record.ts';

/**
 * Belongs to the preferences and not to one sign: once it is true, later cards show their seal
 * from the start.
 */
const natalSealPlayed = 'tessavel_natal_seal_played';

/** What others may ask of a card. */
export interface SignCardHandle {
  /** Draws one face with everything on it, for a copy that flies, fades or soaks. */
  paintCopy(pen: Pen, face?: 'front' | 'back'): void;
}

export interface SignPageCardProps {
  readonly ref?: Ref<SignCardHandle>;
  readonly sign: SignResult;
  readonly readings: ScopeReadings;
  /**
   * Shared with the caller. The card listens to it and also changes it, as when the note is
   * closed.
   */
  readonly face: SignFaceState;
  /**
   * Its value is read whenever a frame or a copy is drawn, so moving the card needs no render
   * here.
   */
  readonly shape: CardShape;
  /** At which the card rests, in pixels of the page for each of its units. */
  readonly restScale: number;
  /**
   * Also keeps the reveal from waiting and counts the natal seal as played, since no turn would
   * ever stamp it.
   */
  readonly sideBySide?: boolean;
  /** Nothing moves the card any more: what can wait has waited for this. */
  readonly hasSettled?: boolean;
  /** Shows how the sign came about, once the card has settled. */
  readonly revealPlay?: RevealPlay | undefined;
  readonly pendingPhotos?: number;
  /** Left out while the card is washed off its paper, which keeps the shadow. */
  readonly hasShadow?: boolean;
  /**
   * The card adds closeNote itself, bound to its own face state.
   */
  readonly actions: Omit<BackActions, 'closeNote'>;
  /** Opens the sign's paper; left out where signs have none. */
  readonly onRead?: (() => void) | undefined;
  readonly onFaceChanged?: (showsBack: boolean) => void;
}

/** One sign as a paper card with two faces. */
export function SignPageCard(props: SignPageCardProps) {
  const { ref, sign, readings, face, shape, restScale, sideBySide = false } = props;
  const {
    revealPlay,
    hasSettled = true,
    pendingPhotos = 0,
    hasShadow = true,
    actions,
    onRead,
    onFaceChanged,
  } = props;
  const { sound, settings, touchpoints } = useServices();
  const language = useUiLanguage();
  const device = useDeviceLayout();
  // The face is one object that changes in place; what is read from it below is current only
  // because its news renders the card again.
  useListenable(face);
  const record = useSignRecord(readings, sign);
  const draft = useNoteDraft(readings, sign, face, record.note);
  const frontLayout = useFrontLayout(sign);
  // Laid out with the draft and not the kept note, so typing shows at once. This is a function,
  // called only where a back is really drawn.
  const backLayout = useBackLayout(sign, record, draft.text);
  // Follows the scale at rest, so the canvases keep their density while the card moves.
  const density = canvasDensity(restScale);

  // Made once: a later change of the play or the sign doesn't reach it. It waits only if a play
  // was asked for, some line moves and the card can turn.
  const [reveal] = useState(
    () =>
      new HexagramReveal({
        play: revealPlay,
        waits: revealPlay !== undefined && sign.reading.movingLines.length > 0 && !sideBySide,
      }),
  );
  useEffect(() => () => reveal.dispose(), [reveal]);
  // Effects of children run first, so the front face already listens when the reveal begins.
  useEffect(() => {
    if (hasSettled) reveal.begin();
  }, [reveal, hasSettled]);

  const turner = useRef<HTMLDivElement>(null);
  const front = useRef<HTMLDivElement>(null);
  const back = useRef<HTMLDivElement>(null);
  const field = useRef<HTMLTextAreaElement>(null);
  // The flip is made once and would hold on to the first callback; through this ref it reaches the
  // latest one.
  const tellFace = useRef(onFaceChanged);
  tellFace.current = onFaceChanged;
  const [flip] = useState(
    () => new CardFlip(sound, face.showsBack, (showsBack) => tellFace.current?.(showsBack)),
  );
  const { isNatalStamped, stampNatal } = useNatalSeal(
    sign,
    sideBySide || settings.preferences.get(natalSealPlayed) === true,
    () => void settings.preferences.set(natalSealPlayed, true),
  );

  // The first draw comes before the browser paints, so a card that opens on its back isn't seen
  // unturned.
  useLayoutEffect(() => {
    if (sideBySide) return;
    const draw = () => {
      if (turner.current && front.current && back.current)
        flip.draw(
          { turner: turner.current, front: front.current, back: back.current },
          shape.value.scale,
        );
    };
    draw();
    const stop = flip.listen(() => drawThisFrame(draw));
    return stop;
  }, [flip, shape, sideBySide]);
  // Kept apart from the effect above: a new shape only ends the listening there, while the flip
  // itself lives as long as the card.
  useEffect(() => () => flip.dispose(), [flip]);

  // Needed only at the moment a turn starts. As a dependency it would run the effect below at each
  // change of the device's layout.
  const latestDevice = useRef(device);
  latestDevice.current = device;
  const { showsBack, noteIsOpen, turnsForward } = face;
  // The side last acted on. The effect also runs when the note opens or a callback changes, and
  // must not start a turn then.
  const shownBack = useRef(showsBack);
  useLayoutEffect(() => {
    let turned: Promise<boolean> | undefined;
    if (showsBack !== shownBack.current) {
      shownBack.current = showsBack;
      if (sideBySide) {
        flip.jumpTo(showsBack);
      } else {
        // The front is about to turn away, so a reveal still under way is brought to its end
        // first.
        reveal.finishNow();
        // A card sent back halfway keeps what was set up for the turn; only its goal changes.
        if (!flip.isTurning) flip.turnAbout(turner.current!, latestDevice.current, shape);
        turned = flip.turnTo(showsBack, turnsForward);
        // The hold is taken now, and what it returns is called when the turn ends in any way.
        // Without touchpoints, finally gets undefined and just passes the result on.
        void turned.finally(touchpoints?.service.hold('sign_flip'));
        if (showsBack) void turned.then((arrived) => arrived && stampNatal());
      }
    }
    if (!noteIsOpen) return;
    const focus = () => {
      const input = field.current;
      // Asked again here, as the note may have closed during the turn. A field that has the focus
      // already is left alone, or its caret would jump to the end whenever the effect runs again.
      if (!face.noteIsOpen || !input || document.activeElement === input) return;
      input.focus({ preventScroll: true });
      input.setSelectionRange(input.value.length, input.value.length);
    };
    // Opened from the front, the note gets its focus only after the turn has arrived; with the
    // back showing already, it gets it at once.
    if (turned) void turned.then((arrived) => arrived && focus());
    else focus();
  }, [
    showsBack,
    noteIsOpen,
    turnsForward,
    sideBySide,
    flip,
    reveal,
    face,
    shape,
    stampNatal,
    touchpoints,
  ]);

  // Whoever wrote by keys goes on from the card.
  const wasWriting = useRef(noteIsOpen);
  useLayoutEffect(() => {
    const hasClosed = wasWriting.current && !noteIsOpen;
    wasWriting.current = noteIsOpen;
    // The focus falls to the body when the focused field goes. If it is anywhere else, somebody
    // has moved it on purpose and it stays there.
    if (!hasClosed || document.activeElement !== document.body) return;
    turner.current!.closest<HTMLElement>('[data-first-focus]')?.focus({ preventScroll: true });
  }, [noteIsOpen]);

  useImperativeHandle(
    ref,
    () => ({
      paintCopy(pen, side = face.showsBack ? 'back' : 'front') {
        if (side === 'front') {
          // A card on its way doesn't tell yet what it is about to reveal.
          paintFront(pen, frontLayout, language, reveal);
          return;
        }
        // Taken from the mounted back. Before that is there the list is empty.
        const photos = [...(back.current?.querySelectorAll('img') ?? [])];
        // Left out until it is stamped, so a copy shows no more than the card does.
        const star = isNatalStamped ? natalStarNameOf(sign)?.slice(0, 2) : undefined;
        const { note: open, height } = shape.value;
        const layout = backLayout();
        paintBack(pen, layout, placeBack(layout, { open, height }), {
          complete: { photos, natalSeal: star },
        });
      },
    }),
    [face, frontLayout, backLayout, language, reveal, isNatalStamped, sign, shape],
  );

  const [hasBack, setHasBack] = useState(showsBack || sideBySide);
  // Set while rendering, so React renders again before anything is shown: the card never turns to
  // an empty back, and the note's field is there to be focused.
  if (!hasBack && showsBack) setHasBack(true);
  // Otherwise the back waits until the card has settled, and is then mounted as a transition that
  // gives way to more urgent updates. Once mounted it stays.
  useEffect(() => {
    if (hasBack || !hasSettled) return;
    return inSpareTime(() => {
      startTransition(() => setHasBack(true));
      return true;
    });
  }, [hasBack, hasSettled]);
  const closeNote = useCallback(() => face.closeNotePanel(), [face]);
  const faceStyle = sideBySide ? styles.sideFace : styles.face;
  return (
    <div
      ref={turner}
      className={sideBySide ? styles.sideBySide : styles.turner}
      {...(!sideBySide && signCard(sign.id))}
    >
      {!sideBySide && hasShadow && <CardShadow shape={shape} />}
      <div
        ref={front}
        className={faceStyle}
        style={sideBySide ? cardBox : undefined}
        {...(sideBySide && signCard(sign.id))}
        inert={!sideBySide && showsBack}
        data-testid="sign-face-front"
      >
        <FrontFace
          sign={sign}
          layout={frontLayout}
          density={density}
          reveal={reveal}
          onRead={onRead}
          comesUnseen={!hasSettled}
        />
      </div>
      <div
        ref={back}
        className={faceStyle}
        style={sideBySide ? cardBox : undefined}
        inert={!sideBySide && !showsBack}
        data-testid="sign-face-back"
      >
        {hasBack && (
          <BackFace
            sign={sign}
            record={record}
            layout={backLayout()}
            density={density}
            shape={shape}
            note={{ isOpen: noteIsOpen, text: draft.text, write: draft.write, field }}
            pendingPhotos={pendingPhotos}
            natalStamped={isNatalStamped}
            actions={{ ...actions, closeNote }}
          />
        )}
      </div>
    </div>
  );
}

function CardShadow({ shape }: { readonly shape: CardShape }) {
  const ref = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => followHeight(ref.current!, shape), [shape]);
  return <div ref={ref} className={styles.shadow} />;
}

/** The seal of the natal star is stamped before the eyes of its owner, once; later it is there. */
function useNatalSeal(sign: SignResult, wasPlayed: boolean, markPlayed: () => void) {
  const hasStar = natalStarNameOf(sign) !== undefined;
  // Only the first value of wasPlayed counts. When markPlayed sets the preference, the seal of
  // this card still waits for its own timer.
  const [isNatalStamped, setStamped] = useState(!hasStar || wasPlayed);
  const mark = useRef(markPlayed);
  mark.current = markPlayed;
  // Called each time the card arrives at its back; after the first time both steps only repeat
  // what is already so.
  const stampNatal = useCallback(() => {
    if (!hasStar) return;
    setTimeout(() => setStamped(true), 160);
    mark.current();
  }, [hasStar]);
  return { isNatalStamped, stampNatal };
}
