/*
 * Tells the touchpoints when the home screen has come to rest, and may bring up an update nudge
 * after a result closes. Without touchpoints nothing is drawn or watched.
 */
import { memo, useEffect, useRef } from 'react';
import type { Touchpoints } from '#services/touchpoints/touchpoints.ts';
import { maybeShowUpdateNudge, UpdateNudge } from '#services/touchpoints/update-nudge.tsx';
import { useServices } from '#services/use-services.ts';
import { useMotionSettings } from '#ui/motion/activity.tsx';
import type { HomeDialState } from '../state/home-dial-state.ts';
import { isCastUnderWay, panelStageOf } from '../state/home-view.ts';
import { isKeyboardUp } from '../state/panel-steps.ts';
import { useHome, useHomePart } from './home-context.ts';

/** What a screen has come to rest for: shorter pauses lie between two touches. */
const restMs = 500;

/** A line about a newer version; and the moments at which the app may speak up on this screen. */
export const HomeNews = memo(function HomeNews() {
  const { touchpoints } = useServices();
  return touchpoints && <News touchpoints={touchpoints} />;
});

/**
 * A missing layout counts as having no keyboard. The entrance must be over, the panel small, and
 * no cast, opening result, coin stage or held dial in the way.
 */
function isStill({ life, dial, panel, now }: HomeDialState): boolean {
  const isIdle = panelStageOf(now) === 'small' && !isCastUnderWay(now) && !now.resultOpening;
  const hasKeyboard = panel.layout !== undefined && isKeyboardUp(panel.layout);
  return life.hasComeIn && isIdle && !now.coinStageActive && !hasKeyboard && !dial.isHeld;
}

function News({ touchpoints }: { readonly touchpoints: Touchpoints }) {
  const home = useHome();
  const resultOpening = useHomePart((view) => view.resultOpening);
  const { platform } = useServices();
  const { active, onTop } = useMotionSettings();
  // When this turns false, the effect's cleanup has already withdrawn the rest, so the early
  // return below can leave it alone.
  const isSeen = active && onTop;

  useEffect(() => {
    const { isHomeAtRest } = touchpoints;
    if (!isSeen) return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    // Any news ends the rest at once and starts the wait anew; the state is judged when the timer
    // fires. With news at 0 and 300 ms, the verdict comes at 800.
    const look = () => {
      clearTimeout(timer);
      isHomeAtRest.value = false;
      timer = setTimeout(() => {
        isHomeAtRest.value = isStill(home) && platform.lifecycle.state.value === 'resumed';
      }, restMs);
    };
    look();
    const sources = [home.view, home.dial, home.life.entrance, platform.lifecycle.state];
    const stops = sources.map((source) => source.listen(look));
    return () => {
      for (const stop of stops) stop();
      clearTimeout(timer);
      isHomeAtRest.value = false;
    };
  }, [home, touchpoints, platform, isSeen]);

  // Remembers the last value, so the nudge is tried on the change from open to closed and not when
  // the screen first appears.
  const wasOpen = useRef(resultOpening);
  useEffect(() => {
    if (wasOpen.current && !resultOpening) maybeShowUpdateNudge(touchpoints, platform.clock.now());
    wasOpen.current = resultOpening;
  }, [resultOpening, touchpoints, platform]);

  return <UpdateNudge touchpoints={touchpoints} />;
}
