import { type RefObject, useEffect, useRef, useState } from 'react';
import {
  hexagramPlaces,
  pairPlaces,
  type RingPlaces,
  termPlaces,
} from '#atlas/rings/ring-places.ts';
import { Notifier } from '#base/notifier.ts';
import { type AtlasVolume, atlasVolumes } from '#services/atlas-args.ts';
import { horizontalDragRecognizer, turnsRing } from '#ui/gestures/drag-recognizers.ts';
import { type Point, trackDrag } from '#ui/gestures/track-drag.ts';
import { useIsRightToLeft } from '#ui/layout/use-direction.ts';
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { arrive, type Curve, easeInOut } from '#ui/motion/curves.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';

const places: Readonly<Record<AtlasVolume, RingPlaces>> = {
  hexagrams: hexagramPlaces,
  terms: termPlaces,
  natal: pairPlaces,
};

/** Fingers on the band turn the ring; in its middle and beside it they leaf through the volumes. */
export function isOutsideAtlasRing(place: Point, volume: AtlasVolume, box: DOMRect): boolean {
  const { hub, reach, units } = places[volume];
  const unit = box.height / units;
  const centre = { x: box.left + box.width / 2, y: box.top + box.height / 2 };
  const distance = Math.hypot(place.x - centre.x, place.y - centre.y);
  const ring = { centre, hubRadius: hub * unit, free: true };
  return distance > reach * unit || !turnsRing(ring, place, place);
}

const flungPixelsPerSecond = 650;
/** Of the ring's side: who goes farther wants the next volume, however slowly. */
const leastShare = 0.2;

/** How far the strip gives way to a finger: ever less, and hardly where there is nothing more. */
export function slideUnder(dx: number, side: number, hasNeighbour: boolean): number {
  const most = (side / 3) * (hasNeighbour ? 1 : 0.25);
  return most * Math.tanh((0.8 * dx) / most);
}

/** Where a swipe leads: a volume on, one back, or nowhere. */
export function stepOfSwipe(dx: number, pixelsPerSecond: number, side: number): number {
  if (Math.abs(pixelsPerSecond) >= flungPixelsPerSecond) return -Math.sign(pixelsPerSecond);
  return Math.abs(dx) >= leastShare * side ? -Math.sign(dx) : 0;
}

const slideMs = 240;
const fadeMs = 150;

export interface VolumeSlide {
  /** Which volume stands in the middle, and parts of one. */
  readonly page: AnimatedValue;
  /** Where a finger may swipe. */
  readonly surface: RefObject<HTMLDivElement | null>;
  readonly strip: RefObject<HTMLDivElement | null>;
  /** Tells that whatever turns a ring is over. */
  readonly halts: Notifier;
}

/** Moves the rings past one another, by themselves or under a finger. */
export function useVolumeSlide(
  volume: AtlasVolume,
  onVolume: (volume: AtlasVolume) => void,
): VolumeSlide {
  const current = atlasVolumes.indexOf(volume);
  const surface = useRef<HTMLDivElement>(null);
  const strip = useRef<HTMLDivElement>(null);
  const [page] = useState(() => new AnimatedValue({ value: current }));
  const [halts] = useState(() => new Notifier());
  const way = useIsRightToLeft() ? -1 : 1;
  const latest = useRef({ volume, current, way, onVolume });
  latest.current = { volume, current, way, onVolume };

  useEffect(() => {
    if (page.value === current) return;
    if (!prefersReducedMotion()) return slideTo(page, current, easeInOut);
    page.jumpTo(current);
    strip.current?.animate([{ opacity: 0 }, { opacity: 1 }], fadeMs);
  }, [page, current]);

  useEffect(() => {
    let from = 0;
    let dx = 0;
    const sideNow = () => strip.current!.clientHeight;
    return trackDrag(surface.current!, {
      accept: horizontalDragRecognizer((start) =>
        isOutsideAtlasRing(start, latest.current.volume, strip.current!.getBoundingClientRect()),
      ),
      onStart() {
        halts.notify();
        page.stop();
        from = page.value;
      },
      onMove(offset) {
        dx = offset.x;
        const { current, way } = latest.current;
        const neighbour = current - Math.sign(dx) * way;
        const shift = slideUnder(dx, sideNow(), atlasVolumes[neighbour] !== undefined);
        if (!prefersReducedMotion()) page.jumpTo(from - (way * shift) / strip.current!.clientWidth);
      },
      onEnd({ velocity, dragged }) {
        if (!dragged) return;
        const { current, way, onVolume } = latest.current;
        const next = atlasVolumes[current + way * stepOfSwipe(dx, velocity.x, sideNow())];
        if (next && next !== latest.current.volume) onVolume(next);
        else if (prefersReducedMotion()) page.jumpTo(current);
        else slideTo(page, current, arrive);
      },
    });
  }, [page, halts]);

  return { page, surface, strip, halts };
}

function slideTo(page: AnimatedValue, index: number, curve: Curve): void {
  void page.animateTo(index, { durationMs: slideMs, curve });
}
