/*
 * Derives the sky from the home state and uses that same sky to decide whether a hint about the
 * place may appear. The hint's visibility lives in the core's state, changed through
 * `core.change`, while a stored preference keeps it from being offered again. This class itself
 * holds only the timer that takes the hint away.
 */
import { type AmbientSky, ambientSkyAt, type GeoPoint } from '#calendar/ambient-sky.ts';
import { flagIn } from '#platform/preferences.ts';
import { browserWindow } from '#platform/window.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { chosenTimeOf } from './cast-moment.ts';
import type { HomeCore } from './home-core.ts';
import { type HomeView, panelStageOf } from './home-view.ts';

const shownKey = 'tessavel_ambient_hint_shown';
const shownForMs = 8000;
/**
 * Compared with the sun's absolute altitude, so -4 and 4 both count as twilight, while exactly 6
 * or -6 does not.
 */
const twilightDegrees = 6;

function placeOf({ observerBasis }: HomeView): GeoPoint | undefined {
  const { latitude, longitude } = observerBasis;
  // Compared with undefined, since 0 is a valid coordinate on the equator or the prime meridian.
  return latitude === undefined || longitude === undefined ? undefined : { latitude, longitude };
}

/** The sky that lights the screen; none while the user wants none. */
export function skyStateNow({ now, services, method }: HomeCore): AmbientSky | undefined {
  if (!services.settings.switches.ambientLight.isOn) return undefined;
  const { clock, zone } = services.platform;
  const chosenMs = method.key === 'time' ? chosenTimeOf(now.castInput, 'time') : undefined;
  // The zone offset below is taken at this instant, so a chosen date gets the offset of its own
  // season.
  const instantMs = chosenMs ?? clock.now();
  return ambientSkyAt(instantMs, zone.offsetMinutesAt(instantMs), placeOf(now), {
    quantise: prefersReducedMotion(),
  });
}

/** Tells once, at dawn or dusk, that the light would be truer if the app knew the place. */
export class AmbientHint {
  readonly #core: HomeCore;
  #timer: ReturnType<typeof setTimeout> | undefined;

  constructor(core: HomeCore) {
    this.#core = core;
  }

  maybeShowAmbientHint(): void {
    const core = this.#core;
    const { location, settings } = core.services;
    const { ambientHintShowing, observerBasis, resultOpening } = core.now;
    const { preferences } = settings;
    if (!core.isOpen || ambientHintShowing || flagIn(preferences, shownKey)) return;
    if (observerBasis.kind !== 'zone' || browserWindow.highContrast.value) return;
    if (resultOpening || panelStageOf(core.now) !== 'small') return;
    if (location.permissionStatus === 'authorized') return;
    const sky = skyStateNow(core);
    if (!sky || Math.abs(sky.sunAltitude) >= twilightDegrees) return;
    // Marked as soon as it is shown, so hiding it early still uses up the one showing.
    void preferences.set(shownKey, true);
    core.change({ ambientHintShowing: true });
    clearTimeout(this.#timer);
    this.#timer = setTimeout(() => this.hideAmbientHint(), shownForMs);
  }

  hideAmbientHint(): void {
    clearTimeout(this.#timer);
    // Calling this with no hint showing changes no state.
    if (this.#core.now.ambientHintShowing) this.#core.change({ ambientHintShowing: false });
  }
}
