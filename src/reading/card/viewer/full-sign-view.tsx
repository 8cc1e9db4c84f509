/*
 * Shows a list of signs as cards to page through, turn over, write on and wash away. The outer
 * component holds what must outlast a change of form, namely the current index and the face state
 * of each sign, and picks the wide or the overlay form by window size. In the overlay, keys,
 * gestures and led paging all end in one paging function, which moves the row and then the index.
 * Positions live in a motion object outside React: renders give it measures and elements, and it
 * is disposed of with the view.
 */
import {
  type CSSProperties,
  type ReactNode,
  useCallback,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { clamp } from '#base/numbers.ts';
import { logUsage } from '#base/usage-log.ts';
import { useText } from '#l10n/use-text.tsx';
import { viewedSignId } from '#services/sign-viewer.ts';
import { useCardReadings } from '#services/use-card-readings.ts';
import { useServices } from '#services/use-services.ts';
import { hexagramShortTitle } from '#signs/tables/hexagram-meanings.ts';
import { classNames } from '#ui/controls/class-names.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { bodyRect, widthOf, windowSizeClassOf } from '#ui/layout/device-layout.ts';
import { useDeviceLayout } from '#ui/layout/use-device-layout.tsx';
import { useIsRightToLeft } from '#ui/layout/use-direction.ts';
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { afterNextFrame } from '#ui/motion/frame-loop.ts';
import { useReducedMotion } from '#ui/motion/reduced-motion.ts';
import { useLeaveGuard } from '#ui/pages/layer-host.tsx';
import { liftToasts } from '#ui/sheets/toast.ts';
import { playPaperShuffleCue } from '#ui/sound/play-cues.ts';
import { SpokenStatus } from '#ui/text/spoken-status.tsx';
import { CardWashLayer, type CardWashLayerProps } from '../../wash/card-wash-layer.tsx';
import type { HookedCardController } from '../../wash/hooked-card-controller.ts';
import { cardColors } from '../drawing/card-styles.ts';
import { pictureOfCard } from '../sign-card/card-picture.ts';
import { CardShape, followHeight } from '../sign-card/card-shape.ts';
import cardStyles from '../sign-card/sign-card.module.css';
import { SignPageCard } from '../sign-card/sign-page-card.tsx';
import { BarePaper } from './bare-paper.tsx';
import { pressOnCard } from './card-keys.ts';
import { tapOnCard } from './card-taps.ts';
import { cardBox, cardSize, FullSignLayout, fullSignCardGeometry } from './full-sign-layout.ts';
import styles from './full-sign-view.module.css';
import { SignActionBar } from './sign-action-bar.tsx';
import { SignFaceState } from './sign-face-state.ts';
import type { FormProps, FullSignViewProps } from './sign-form.ts';
import { SignHintRow } from './sign-hint-row.tsx';
import { SignTitleRow } from './sign-title-row.tsx';
import { StageMotion } from './stage-motion.ts';
import { useArrival } from './use-arrival.ts';
import { useCardFlight } from './use-card-flight.ts';
import { useCardFocus } from './use-card-focus.ts';
import { useInviteAfterSeal } from './use-invite-after-seal.ts';
import { useLedViewer } from './use-led-viewer.ts';
import { useSignCard } from './use-sign-card.ts';
import { useSignWash } from './use-sign-wash.ts';
import { useStageGestures } from './use-stage-gestures.ts';
import { useWritingRoom } from './use-writing-room.ts';
import { useViewerRoute } from './viewer-route.tsx';
import { WideSignView } from './wide-sign-view.tsx';

/** Pages through signs as cards, in the form that the window has room for. */
export function FullSignView(props: FullSignViewProps) {
  const { signs, initialIndex } = props;
  const device = useDeviceLayout();
  // Made without options, so no pane is split off here and the content area is the body of the
  // window.
  const layout = useMemo(() => new FullSignLayout(device), [device]);
  const [current, setCurrent] = useState(initialIndex);
  // Kept here rather than in the forms, so that turning a phone, which may swap one form for the
  // other, loses neither the side shown nor an open note.
  const [faces] = useState(() => new Map<string, SignFaceState>());
  const faceOf = useCallback(
    (signId: string) => {
      // Made on first request and then handed out again: callers rely on getting the same object
      // for a sign, in whichever render they ask.
      let face = faces.get(signId);
      if (!face) {
        face = new SignFaceState();
        faces.set(signId, face);
      }
      return face;
    },
    [faces],
  );
  // Nothing checks the index here, so the initial one has to lie within a list that isn't empty.
  const sign = signs[current]!;
  const readings = useCardReadings(sign.id, props.readings);
  useViewedSign(sign.id);
  const state = useMemo(() => ({ current, setCurrent, faceOf }), [current, faceOf]);
  const face = faceOf(sign.id);
  // The first attempt to leave with a note open closes the note and is refused; the next one goes
  // through.
  useLeaveGuard(
    useCallback(() => {
      if (!face.noteIsOpen) return true;
      face.closeNotePanel();
      return false;
    }, [face]),
  );
  // The readings stand after the spread on purpose: they replace those in the props with the ones
  // resolved for the current sign.
  return layout.usesWideForm ? (
    <WideSignView {...props} readings={readings} state={state} layout={layout} />
  ) : (
    <OverlaySignView {...props} readings={readings} state={state} layout={layout} />
  );
}

function useViewedSign(signId: string): void {
  useEffect(() => {
    viewedSignId.value = signId;
    return () => {
      // Clears the value only while it is still this sign's own, so that a late cleanup can't wipe
      // what another view has set since.
      if (viewedSignId.value === signId) viewedSignId.value = undefined;
    };
  }, [signId]);
}

/** A card over the page that it came from, with its neighbours at the sides. */
function OverlaySignView(props: FormProps) {
  const { signs, readings, state, layout, source = 'home', flies = true, onChanged } = props;
  const { current, setCurrent, faceOf } = state;
  const { sound } = useServices();
  const text = useText();
  const route = useViewerRoute();
  const isReduced = useReducedMotion();
  const way = useIsRightToLeft() ? -1 : 1;
  const { device } = layout;
  const card = useMemo(() => fullSignCardGeometry(layout), [layout]);
  const sizeClass = windowSizeClassOf(device);

  // Built once and kept through all renders. Without a route there is no opening to follow, so the
  // value stands at 1, fully open, to match the phase "settled" assumed below.
  const [motion] = useState(
    () => new StageMotion(route?.opening ?? new AnimatedValue({ value: 1 }), current),
  );
  const view = useRef<HTMLDivElement>(null);
  const keeper = useRef<HTMLTextAreaElement>(null);
  const shapes = useRef(new Map<string, CardShape>());
  // The page and the card inside it have to share one shape, as the page's ground follows the
  // height held in it. Shapes are kept by sign, so a card that leaves the row and returns finds
  // its own again.
  const shapeOf = (signId: string) => {
    const known = shapes.current.get(signId) ?? new CardShape();
    shapes.current.set(signId, known);
    return known;
  };

  const sign = signs[current]!;
  const own = useSignCard({
    sign,
    readings,
    faceOf,
    source,
    restScale: card.scale,
    onChanged,
    // Some phones open the keyboard only from within a tap, and the field comes after the turn.
    beforeNote: (of) => {
      if (!faceOf(of.id).showsBack) keeper.current?.focus({ preventScroll: true });
    },
  });
  const { face, actions, handleOf } = own;
  const wash = useSignWash({ sign, readings, motion, onChanged });

  const { noteIsOpen, showsBack } = face;
  const phase = route?.phase ?? 'settled';
  // While this holds, the wash button isn't built and the hints don't count the card as idle.
  const isBusy = noteIsOpen || wash.controller !== undefined || phase !== 'settled';

  // The window has another size, or another page is in the middle.
  const body = bodyRect(device);
  const width = sizeClass === 'compactSquat' ? widthOf(body) : device.size.width;
  // A layout effect, so that the row is placed before the browser paints. The pages have added
  // themselves by then, since React runs the layout effects of children first. Pages lie a card
  // and 22 apart, but no less than half the width: a card of 332 in 400 gives 354, one of 400 in
  // 1200 gives 600.
  useLayoutEffect(() => {
    motion.set({
      size: device.size,
      padding: device.padding,
      card,
      centreX: card.left + card.width / 2,
      pageWidth: clamp((card.width + 22) / width, 0.5, 1) * width,
      way,
      current,
    });
  }, [motion, device, card, width, way, current]);
  useEffect(() => () => motion.dispose(), [motion]);

  useCardFlight({
    motion,
    phase,
    viewer: view,
    signId: sign.id,
    flies: flies && !isReduced,
    scale: card.scale,
    handleOf,
    onCaught: () => route?.layer.comeBack(),
  });

  useArrival(props, phase, own);

  useWritingRoom(motion, noteIsOpen, device.size.height);

  const logView = useCallback(
    (back: boolean) => logUsage('sign_view', { face: back ? 'back' : 'front', source }),
    [source],
  );
  // Counts the opening as a view of the front. Later views are counted when a card reports a turn
  // and when another page is chosen.
  useEffect(() => logView(false), [logView]);

  // Without a route there is no layer to dismiss, and closing does nothing.
  const close = useCallback(() => route?.layer.dismiss(), [route]);

  // How a sign came about is shown once, when it opens.
  const hasPaged = useRef(false);
  const pageTo = useCallback(
    (next: number, velocity?: number) => {
      // Past either end the nearest card is taken: with ten signs, 10 becomes 9 and -1 becomes 0.
      const target = clamp(next, 0, signs.length - 1);
      // Runs even when the target is the current card, because a row dragged a little and let go
      // has to spring back. The sound, the log and the turning below are for a real change of
      // card.
      void motion.page.springTo(target, {
        instant: isReduced,
        ...(velocity !== undefined && { velocity }),
      });
      if (target === current) return;
      // Set before the index, whose render reads it. From then on the reveal is withheld, also
      // when the first card comes round again.
      hasPaged.current = true;
      playPaperShuffleCue(sound);
      // This is still the face of the card being left; the one arrived at is asked for two lines
      // on.
      face.turnToFrontUnlessNote();
      actions.hideKeepHint();
      logView(faceOf(signs[target]!.id).showsBack);
      setCurrent(target);
    },
    [motion, signs, current, isReduced, sound, face, actions, logView, faceOf, setCurrent],
  );

  useStageGestures({
    stage: view,
    motion,
    way,
    // The wash and the closing are asked about at the moment of the gesture, as either can begin
    // without a new render of this view.
    isBlocked: () => noteIsOpen || wash.isActive() || motion.isClosing,
    isOnCard: (target) => target.closest('[data-card="current"]') !== null,
    onTurn: (toBack) => (toBack ? face.showBack() : face.turnToFrontUnlessNote()),
    onPage: pageTo,
    onClose: close,
    count: signs.length,
    current,
    wash,
  });

  useLedViewer(signs, pageTo);
  const invite = useInviteAfterSeal({ signId: sign.id, face });

  const barPlace = placeOfBar(layout, card, sizeClass === 'compact');
  // Measured from the bottom of the window to 12 above the card's lower edge: 844 high with a card
  // from 93 to 678 gives 178.
  const inviteGap = device.size.height - card.top - card.height + 12;
  const lowerEdge = card.top + card.height + 60;
  // Toasts are lifted to 12 above the line where the actions begin on an upright phone. What the
  // call returns serves React as the cleanup.
  useEffect(() => liftToasts(device.size.height - lowerEdge + 12), [device.size.height, lowerEdge]);

  const position = text('positionCaption', {
    label: hexagramShortTitle(text, sign.reading.primary),
    position: current + 1,
    total: signs.length,
  });

  // The middle is that of the resting card in window coordinates, because it is compared with the
  // clientX of the tap.
  const taps = {
    face,
    middle: card.left + card.width / 2,
    onBeside: sizeClass === 'compact' ? undefined : close,
  };
  useCardFocus(view, current);

  // Each render makes new ref functions, so React passes null to the old one and the element to
  // the new one every time. The spread keeps the other three parts when one is set.
  const setPart = (name: 'scrim' | 'title' | 'hint' | 'bar') => (element: HTMLElement | null) => {
    motion.elements = { ...motion.elements, [name]: element };
  };
  // What can be done with the card shows last, and is only built once the card is on its way.
  const [isFurnished, setFurnished] = useState(phase !== 'coming');
  useEffect(() => {
    // Returning the result lets React call off the waiting frame if the view goes first.
    if (!isFurnished) return afterNextFrame(() => setFurnished(true));
  }, [isFurnished]);
  // The others come when the first card has landed, so that nothing holds it up.
  const [hasCompany, setCompany] = useState(false);
  useEffect(() => {
    // Runs through once: company stays for good, also while the view is leaving.
    if (phase !== 'settled' || hasCompany) return;
    setCompany(true);
    motion.showNeighbours();
  }, [phase, hasCompany, motion]);
  const reach = hasCompany ? [-1, 0, 1] : [0];
  // An index past either end finds no sign and is dropped, so the first card has a neighbour on
  // one side only.
  const indexes = reach.map((step) => current + step).filter((index) => signs[index]);

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the keys of the pages inside
    <div
      ref={view}
      className={styles.view}
      onKeyDown={(event) => pressOnCard(event, { way, current, face, pageTo })}
      onPointerDown={() => view.current?.removeAttribute('data-keys')}
    >
      <div
        ref={setPart('scrim')}
        className={styles.scrim}
        data-source={source}
        data-testid="full-sign-scrim"
      />
      {/* biome-ignore lint/a11y: a keyboard turns the card by Enter */}
      <div
        className={styles.stage}
        onClick={(event) => {
          // Without this check, a click made during a wash would turn the card or close the view.
          if (!wash.isActive()) tapOnCard(event, taps);
        }}
        data-testid="full-sign-content"
      >
        {indexes.map((index) => {
          const each = signs[index]!;
          // The controller belongs to the current card; the neighbours get none and keep their
          // shadow.
          const washedBy = index === current ? wash.controller : undefined;
          return (
            <Page
              key={each.id}
              index={index}
              motion={motion}
              shape={shapeOf(each.id)}
              isCurrent={index === current}
              label={position}
              turnLabel={text(showsBack ? 'cardTapToTurnBack' : 'cardTapToTurnOver')}
              onTurn={() => face.flipSignCard({ forward: true })}
              washLabel={text('cardDeleteAction')}
              onWash={isBusy ? undefined : wash.washNow}
              wash={washedBy}
              takePicture={(pixelRatio) => {
                // A card that has no handle yet gives no picture. The ratio is multiplied by the
                // scale because the card is drawn in its own units: 2 at a scale of 0.9 asks for
                // 1.8 pixels a unit.
                const handle = handleOf(each.id);
                return handle ? pictureOfCard(handle, pixelRatio * card.scale) : undefined;
              }}
            >
              <SignPageCard
                {...own.cardProps(each)}
                shape={shapeOf(each.id)}
                revealPlay={
                  index === props.initialIndex && !hasPaged.current ? props.revealPlay : undefined
                }
                hasSettled={phase === 'settled'}
                hasShadow={!washedBy}
                onFaceChanged={(back) => {
                  // A card that was paged away from may still turn to its front, and so may one on
                  // its way out. Neither is somebody looking at a side, so neither is logged.
                  if (index === current && !motion.isClosing) logView(back);
                }}
              />
            </Page>
          );
        })}
      </div>
      <div style={{ '--invite-gap': `${inviteGap}px` } as CSSProperties}>
        {phase !== 'leaving' && invite}
      </div>
      <div
        ref={setPart('title')}
        className={styles.chrome}
        style={{ left: card.left, width: card.width, top: card.top - 44 }}
        inert={noteIsOpen}
      >
        <SignTitleRow sign={sign} index={current} count={signs.length} onClose={close} />
      </div>
      <div
        ref={setPart('hint')}
        className={styles.chrome}
        style={{
          left: layout.contentRect.left,
          width: widthOf(layout.contentRect),
          top: card.top + card.height + 14,
          pointerEvents: 'none',
        }}
        aria-hidden="true"
      >
        {isFurnished && (
          <SignHintRow
            showsBack={showsBack}
            hasPhotos={readings.signPhotoRefs(sign.id).length > 0}
            keepHintShown={own.isKeepHintShown}
            idle={!isBusy}
          />
        )}
      </div>
      <div ref={setPart('bar')} className={styles.chrome} style={barPlace.style} inert={noteIsOpen}>
        {isFurnished && (
          <SignActionBar
            vertical={barPlace.vertical}
            entrance={motion.barEntrance}
            {...own.barProps}
          />
        )}
      </div>
      <SpokenStatus>
        {`${position}. ${text(showsBack ? 'cardBackLabel' : 'cardFrontLabel')}`}
      </SpokenStatus>
      <textarea ref={keeper} className={styles.keeper} tabIndex={-1} aria-hidden="true" />
    </div>
  );
}

/**
 * On an upright phone the bar hangs from the card actually shown. The layout's own bar rectangle
 * hangs from its cardRect, which is not the place used there, so it serves the other windows.
 */
function placeOfBar(
  layout: FullSignLayout,
  card: { readonly top: number; readonly height: number },
  isCompact: boolean,
) {
  if (isCompact)
    return {
      vertical: false,
      style: { left: 0, width: layout.device.size.width, top: card.top + card.height + 60 },
    };
  const { left, top, right } = layout.actionBarRect;
  return { vertical: layout.isSideBySide, style: { left, top, width: right - left } };
}

interface PageProps {
  readonly index: number;
  readonly motion: StageMotion;
  readonly shape: CardShape;
  readonly isCurrent: boolean;
  readonly label: string;
  readonly turnLabel: string;
  readonly onTurn: () => void;
  readonly washLabel: string;
  /**
   * Left out while the view is busy, and the button for it is then not built.
   */
  readonly onWash: (() => void) | undefined;
  readonly wash: HookedCardController | undefined;
  readonly takePicture: CardWashLayerProps['takePicture'];
  readonly children: ReactNode;
}

/** One card in the row; only the one in the middle can be touched. */
function Page(props: PageProps) {
  const { index, motion, shape, isCurrent, label, washLabel, onWash, wash, children } = props;
  const element = useRef<HTMLDivElement>(null);
  const ground = useRef<HTMLDivElement>(null);
  // What addPage returns is the cleanup, which React runs before the page is added again under
  // another index or with another shape.
  useLayoutEffect(
    () => motion.addPage(index, { element: element.current!, shape }),
    [motion, index, shape],
  );
  // The outer box keeps the full size of a card; the ground inside it is what follows the height,
  // as when a note cuts the card shorter.
  useLayoutEffect(() => followHeight(ground.current!, shape), [shape]);
  return (
    // biome-ignore lint/a11y/useSemanticElements: a card is no part of a form
    <div
      ref={element}
      className={styles.page}
      style={cardBox}
      inert={!isCurrent}
      role="group"
      aria-label={isCurrent ? label : undefined}
      tabIndex={isCurrent ? 0 : undefined}
      data-first-focus={isCurrent || undefined}
      data-card={isCurrent ? 'current' : 'neighbour'}
    >
      <div ref={ground} className={classNames(styles.ground, wash && cardStyles.shadow)}>
        <CardWashLayer
          controller={wash}
          size={cardSize}
          paperColor={cardColors.paper}
          radius={6}
          base={<BarePaper />}
          takePicture={props.takePicture}
          testId={wash && 'full-sign-wash'}
        >
          {children}
        </CardWashLayer>
      </div>
      {isCurrent && (
        <Pressable className={styles.focusButton} onTap={props.onTurn} testId="sign-turn-action">
          {props.turnLabel}
        </Pressable>
      )}
      {isCurrent && onWash && (
        <Pressable
          className={classNames(styles.focusButton, styles.wash)}
          onTap={onWash}
          testId="sign-wash-action"
        >
          {washLabel}
        </Pressable>
      )}
    </div>
  );
}
