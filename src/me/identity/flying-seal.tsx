/*
 * Draws a seal over the page, moves it from one rectangle to another and then calls onLanded.
 */
import { useLayoutEffect, useRef } from 'react';
import { GlyphTile } from '#ui/controls/glyph-tile.tsx';
import { arrive } from '#ui/motion/curves.ts';
import { useSkin } from '#ui/skin/use-skin.ts';
import styles from './identity.module.css';

export interface SealFlight {
  readonly seal: string;
  readonly from: DOMRect;
  readonly to: DOMRect;
}

export const sealFlightMs = 400;

interface FlyingSealProps extends SealFlight {
  readonly onLanded: () => void;
}

/** A seal on its way over the page; nobody has to wait for it. */
export function FlyingSeal({ seal, from, to, onLanded }: FlyingSealProps) {
  const skin = useSkin();
  const ref = useRef<HTMLDivElement>(null);
  // Holds the latest callback, so that a new onLanded on a redraw doesn't start the flight again.
  const landed = useRef(onLanded);
  landed.current = onLanded;
  useLayoutEffect(() => {
    // The tile is drawn at its starting width, so the scale begins at 1; from 120 to 52 pixels it
    // ends near 0.43.
    const at = ({ x, y, width }: DOMRect) => ({
      transform: `translate(${x}px, ${y}px) scale(${width / from.width})`,
    });
    const flight = ref.current!.animate([at(from), at(to)], {
      duration: sealFlightMs,
      easing: arrive.css,
      fill: 'both',
    });
    flight.onfinish = () => landed.current();
    // A cancelled animation doesn't finish, so removing the seal early never calls onLanded.
    return () => flight.cancel();
  }, [from, to]);
  return (
    <div ref={ref} className={styles.flying} aria-hidden>
      <GlyphTile text={seal} size={from.width} color={skin.seal} sealStyle />
    </div>
  );
}
