/*
 * Draws a card while its controller washes it away or brings it back, with two looks for the same
 * progress. The CSS look, made of opacity, a mask and an SVG blur, is written straight to the
 * element's style when the controller notifies, without a React render. Where WebGL can be had, a
 * painter on a canvas takes over, and the CSS look keeps running as the fallback. With reduced
 * motion neither is used and the card only fades.
 */
import { type ReactNode, useEffect, useId, useLayoutEffect, useRef, useState } from 'react';
import { clamp } from '#base/numbers.ts';
import { blueOf, type Color, greenOf, redOf } from '#ui/color/color.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import { cubic } from '#ui/motion/curves.ts';
import { drawThisFrame } from '#ui/motion/frame-loop.ts';
import styles from './card-wash-layer.module.css';
import type { HookedCardController } from './hooked-card-controller.ts';
import { InkWashPainter, inkWashReady, loadInkWash } from './ink-wash.ts';
import { isSlowFrameDevice, watchFrames } from './slow-device.ts';

export interface CardWashLayerProps {
  /** Without one the card just stands there. */
  readonly controller: HookedCardController | undefined;
  readonly size: Size;
  /** What is left when the print has gone. */
  readonly paperColor: Color;
  readonly radius: number;
  /** The bare paper under the card. */
  readonly base: ReactNode;
  /** As CSS writes them. */
  readonly shadow?: string | undefined;
  /** Draws the card once more, for the ink to work on, so many pixels to each of the page's. */
  readonly takePicture: (pixelRatio: number) => CanvasImageSource | undefined;
  readonly testId?: string;
  /** The card itself. */
  readonly children: ReactNode;
}

const starts = cubic(0.42, 0, 0.58, 1);

/** The wash without a graphics card: the print blurs downwards and goes from the top. */
function composedLook({ soakAmount: soak, liftAmount: lift }: HookedCardController) {
  const erases = starts(clamp((soak - 0.3) / 0.15, 0, 1));
  // The soak erases nothing up to 0.3 and counts in full from 0.45. At soak 1 and lift 0 the front
  // is 0.28, so the mask runs from transparent at 10% to black at 28%. At lift 1 the sum of 1.38
  // is cut to 1.2; both stops then sit at 100% and nothing of the print is left.
  const front = clamp(0.28 * soak ** 2 * erases + 1.1 * lift, 0, 1.2);
  const percent = (share: number) => `${100 * clamp(share, 0, 1)}%`;
  return {
    blur: 6 * soak * (1 - lift) + 8 * lift,
    mask:
      front > 0.001
        ? `linear-gradient(transparent ${percent(front - 0.18)}, black ${percent(front)})`
        : '',
    opacity: clamp(1 - lift, 0, 1),
  };
}

/**
 * A full soak alone leaves 0.35, so the card stays visible until it lifts; half lifted it is at
 * 0.175.
 */
const fadedOpacity = ({ soakAmount, liftAmount }: HookedCardController): number =>
  clamp((1 - 0.65 * soakAmount) * (1 - liftAmount), 0, 1);

/** A card that is washed off its paper, as far as its controller has come. */
export function CardWashLayer(props: CardWashLayerProps) {
  const { controller, size, radius, base, shadow, testId, children } = props;
  const isWet = controller !== undefined && !controller.reducedMotion;
  const content = useRef<HTMLDivElement>(null);
  const blur = useRef<SVGFEGaussianBlurElement>(null);
  const filterId = useId();
  const { canvas, isPainted } = useInkPainter(props);

  // A layout effect draws before the browser paints. A returning card begins fully lifted, and its
  // print would otherwise flash for a frame.
  useLayoutEffect(() => {
    if (!controller) return;
    const draw = () => {
      const element = content.current;
      if (!element) return;
      if (controller.reducedMotion) {
        element.style.opacity = `${fadedOpacity(controller)}`;
        return;
      }
      const look = composedLook(controller);
      element.style.opacity = `${look.opacity}`;
      element.style.maskImage = look.mask;
      // The blur reaches 6 at full soak and 8 at full lift; at 0.05 or less the filter is left
      // off, so a dry card is drawn without it.
      element.style.filter = look.blur > 0.05 ? `url(#${CSS.escape(filterId)})` : '';
      blur.current?.setAttribute('stdDeviation', `0.0001 ${look.blur}`);
    };
    draw();
    let stopDrawing = () => {};
    const stopListening = controller.listen(() => {
      stopDrawing = drawThisFrame(draw);
    });
    return () => {
      stopListening();
      stopDrawing();
      // React sets no style on this element, so this removes just what draw wrote and leaves the
      // card plain for the next controller, or for none.
      content.current?.removeAttribute('style');
    };
  }, [controller, filterId]);

  useEffect(() => {
    if (!controller) return;
    const stop = watchFrames();
    // Frames are watched until the card is gone. The cleanup calls stop again, so stop has to bear
    // repeated calls.
    const stopListening = controller.listen(() => controller.phase === 'gone' && stop());
    return () => {
      stop();
      stopListening();
    };
  }, [controller]);

  return (
    <div
      className={styles.layer}
      style={{
        width: size.width,
        height: size.height,
        borderRadius: radius,
        boxShadow: isWet ? shadow : undefined,
      }}
      data-testid={testId}
    >
      {isWet && (
        <>
          <svg className={styles.filter} width="0" height="0" aria-hidden="true">
            <filter id={filterId} x="-10%" y="-10%" width="120%" height="120%">
              <feGaussianBlur ref={blur} stdDeviation="0 0" />
            </filter>
          </svg>
          <div className={styles.base} style={{ borderRadius: radius }}>
            {base}
          </div>
          <canvas ref={canvas} className={styles.canvas} hidden={!isPainted} />
        </>
      )}
      <div className={styles.content} data-painted={isPainted || undefined}>
        <div ref={content} className={styles.content}>
          {children}
        </div>
      </div>
    </div>
  );
}

/** Lets the shader take over as soon as it can, and gives the card back when it can't go on. */
function useInkPainter({ controller, size, paperColor, radius, takePicture }: CardWashLayerProps) {
  const canvas = useRef<HTMLCanvasElement>(null);
  const [isPainted, setPainted] = useState(false);
  // The effect below restarts only for another controller. Reading these through a ref keeps a new
  // render from tearing down the painter and its WebGL context.
  const latest = useRef({ size, paperColor, radius, takePicture });
  latest.current = { size, paperColor, radius, takePicture };

  useEffect(() => {
    if (!controller || controller.reducedMotion) return;
    let painter: InkWashPainter | undefined;
    let isMounted = true;
    const stops: (() => void)[] = [];

    // Hides the canvas and takes the painted mark off the card. The CSS look has followed the
    // controller all along, so it carries on from the same point.
    const giveUp = () => {
      painter = undefined;
      setPainted(false);
    };

    const paint = () => {
      if (!painter || !isMounted) return;
      if (painter.isLost) return giveUp();
      const { size, paperColor, radius } = latest.current;
      const paper = [redOf, greenOf, blueOf].map((read) => read(paperColor) / 255);
      const steps = isSlowFrameDevice() ? 3 : 5;
      painter.paint(controller, {
        ...size,
        radius,
        steps,
        paper: paper as [number, number, number],
      });
    };

    // Called at once and again when loading ends; a painter that already exists makes the second
    // call do nothing. If loading ends while the card is already lifting, the CSS look stays to
    // the end.
    const begin = () => {
      const element = canvas.current;
      const { phase } = controller;
      if (!isMounted || painter || !element || !inkWashReady()) return;
      if (phase !== 'soaking' && phase !== 'restoring') return;
      try {
        const sharpest = isSlowFrameDevice() ? 1.5 : 2.5;
        // On a screen with a ratio of 3, a card 300 wide gets a canvas of 750 pixels, or 450 on a
        // slow device.
        const pixelRatio = Math.min(devicePixelRatio || 2, sharpest);
        // A picture is taken only during a soak, and one already there is kept. A returning card
        // without a picture stays with the CSS look.
        if (phase === 'soaking') controller.picture ??= latest.current.takePicture(pixelRatio);
        if (!controller.picture) return;
        const { width, height } = latest.current.size;
        element.width = Math.round(width * pixelRatio);
        element.height = Math.round(height * pixelRatio);
        element.addEventListener('webglcontextlost', giveUp);
        painter = new InkWashPainter(element, controller.picture);
        paint();
        setPainted(true);
      } catch (error) {
        console.warn(`InkWash: ${error}`);
        giveUp();
      }
    };

    begin();
    void loadInkWash().then(begin);
    stops.push(controller.listen(() => drawThisFrame(paint)));
    return () => {
      // Loading may end after this cleanup; the flag keeps begin from making a painter that
      // nothing would dispose of.
      isMounted = false;
      for (const stop of stops) stop();
      painter?.dispose();
    };
  }, [controller]);

  return { canvas, isPainted };
}
