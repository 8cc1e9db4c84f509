/*
 * Renders the elements of the home screen and gives them to a StageShow, which is told separately
 * what to show and when something has moved. React fills the element refs first, and an effect
 * then opens the show on them. Each later render hands the show its current props through `play`.
 * Between renders the listenables in `moving` call `show.moved`, so a movement needs no render of
 * its own. The show lasts until the component unmounts or one of the objects it was opened with is
 * exchanged.
 */
import { type ReactNode, useEffect, useMemo, useRef, useState } from 'react';
import type { Listenable } from '#base/notifier.ts';
import type { AmbientSky } from '#calendar/ambient-sky.ts';
import { contentLanguageOf } from '#l10n/content-language.ts';
import { browserWindow } from '#platform/window.ts';
import { useIsTabChosen } from '#services/tab-page.tsx';
import { useServices } from '#services/use-services.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useSkin } from '#ui/skin/use-skin.ts';
import type { SoundService } from '#ui/sound/sound-service.ts';
import { useTextLanguage } from '#ui/text/use-text-language.ts';
import { useValue } from '#ui/use-value.ts';
import type { CoinStage } from '../../painters/coin-stage.ts';
import type { PlateLightSource } from '../../painters/plate-flash.ts';
import { sceneLightingFor } from '../../painters/scene-lighting.ts';
import type { CornerSide, DialCaptions, DialFaceTexts } from './cast-dial.ts';
import type { CastDialState } from './cast-dial-state.ts';
import { CastDial } from './cast-dial-view.tsx';
import styles from './home-dial-stage.module.css';
import { loadPlateLetters } from './plate-letters.ts';
import type { StagePositions } from './stage-positions.ts';
import { type StageElements, StageShow } from './stage-show.ts';

export interface HomeDialStageProps {
  /** Read again on every frame on which something has moved. */
  readonly positions: () => StagePositions;
  /** All that tells of such a movement. */
  readonly moving: readonly Listenable[];
  readonly dial: CastDialState;
  readonly coins: CoinStage;
  readonly flash: PlateLightSource;
  readonly sound: SoundService;
  readonly face: DialFaceTexts;
  readonly captions: DialCaptions;
  /** None where the place isn't known or its light isn't wanted. */
  readonly sky: AmbientSky | undefined;
  /** The corner whose page is open. */
  readonly openCorner?: CornerSide | undefined;
  readonly onCorner: (side: CornerSide) => void;
  readonly methodRow?: ReactNode;
  readonly todayCard?: ReactNode;
  readonly placeHint?: ReactNode;
  /** The open page of a method or a fact. */
  readonly page?: ReactNode;
  /** Lies in the middle of the plate and moves with it. */
  readonly onPlate?: ReactNode;
}

/**
 * Each name is at once a prop, a React key and the name under which the show finds the element.
 * The order here is the order in the document, which puts the page after the other pieces.
 */
const pieces = ['methodRow', 'placeHint', 'todayCard', 'page'] as const;

/** Everything of the home screen, from the sky on its ground to the coins above its panel. */
export function HomeDialStage(props: HomeDialStageProps) {
  const { dial, coins, flash, sound, face, captions, sky, onCorner, moving } = props;
  const shownSkin = useSkin();
  // While one skin blends into another, the lighting is already reckoned for the skin being
  // blended to.
  const skin = shownSkin.blend?.to ?? shownSkin;
  const language = contentLanguageOf(useTextLanguage());
  const highContrast = useValue(browserWindow.highContrast);
  const lighting = useMemo(
    () => sceneLightingFor(sky, skin, { highContrast }),
    [sky, skin, highContrast],
  );

  const { offlineWorker } = useServices().platform;
  const isSeen = useIsTabChosen();
  // The show gets this very object, and the ref callbacks go on writing to it, so a piece that
  // mounts later is entered without opening the show anew.
  const elements = useRef<Record<string, HTMLElement | null>>({});
  // Gives a new callback at each render, so React calls the old one with null and the new one with
  // the element. Both happen before the effects run, so `play` finds the entries filled.
  const keep = (name: keyof StageElements) => (element: HTMLElement | null) => {
    elements.current[name] = element;
  };
  const [show, setShow] = useState<StageShow>();
  // Lets the loader below read the newest face. As a dependency of the effect, a changed face
  // would close the show and open another.
  const shownFace = useRef(face);
  shownFace.current = face;
  useEffect(() => {
    const opened = new StageShow(
      elements.current as unknown as StageElements,
      { dial, coins, flash },
      async () => {
        // Without a serving worker the promise resolves at once and no letters are loaded.
        if (offlineWorker.serves()) await loadPlateLetters(shownFace.current);
      },
    );
    // Setting the state brings a second render, whose effects give the new show its first `play`
    // and its listeners.
    setShow(opened);
    return () => opened.close();
  }, [dial, coins, flash, offlineWorker]);
  // Has no dependency list on purpose: it has to run after each render, since any prop may have
  // changed. Until the show is open it does nothing.
  useEffect(() => {
    show?.play({ positions: props.positions, skin, lighting, language, face, captions, isSeen });
  });
  useEffect(() => {
    // `moved` is handed over without its object, so it must work unbound. A caller should keep the
    // same `moving` array between renders, or all listeners are removed and added each time.
    const stops = show ? moving.map((thing) => thing.listen(show.moved)) : [];
    return () => {
      for (const stop of stops) stop();
    };
  }, [show, moving]);

  // The show is told which corner is held down. Cancel clears it as well as release, or a finger
  // that slides away would leave the corner pressed.
  const corner = (side: CornerSide, label: string) => (
    <Pressable
      className={styles.corner}
      press={false}
      aria-label={label}
      aria-expanded={props.openCorner === side}
      data-corner={side}
      testId={`home-corner-${side}`}
      ref={keep(side)}
      onTapDown={() => show?.pressCorner(side)}
      onTapUp={() => show?.pressCorner(undefined)}
      onTapCancel={() => show?.pressCorner(undefined)}
      onTap={() => {
        sound.selectionHaptic();
        onCorner(side);
      }}
    />
  );

  return (
    <div className={styles.stage}>
      <canvas ref={keep('scene')} className={styles.scene} aria-hidden />
      <div ref={keep('box')} className={styles.box}>
        <CastDial dial={dial} />
        {corner('left', captions.left)}
        {corner('right', captions.right)}
        {props.onPlate}
      </div>
      {pieces.map(
        (name) =>
          props[name] && (
            <div key={name} ref={keep(name)} className={styles.piece} data-testid={testIds[name]}>
              {props[name]}
            </div>
          ),
      )}
      <canvas ref={keep('coins')} className={styles.coins} aria-hidden />
    </div>
  );
}

/**
 * Pieces without an entry get `undefined`, for which React leaves the attribute out.
 */
const testIds: Partial<Record<(typeof pieces)[number], string>> = {
  todayCard: 'home-today-card',
  placeHint: 'home-ambient-hint',
};
