/*
 * Measures an element before the first paint and again whenever its box changes. The ref has to be
 * attached by the first commit, since the effect runs only once per mount.
 */
import { type RefObject, useLayoutEffect, useRef, useState } from 'react';
import type { Size } from './device-layout.ts';

/** The size that an element was given; nothing until it has been laid out. */
export function useSize<Kind extends HTMLElement>(): [RefObject<Kind | null>, Size | undefined] {
  const ref = useRef<Kind>(null);
  const [size, setSize] = useState<Size>();
  useLayoutEffect(() => {
    const element = ref.current;
    if (!element) return;
    const read = () => {
      const { clientWidth: width, clientHeight: height } = element;
      // Returning the known object for equal numbers spares a render.
      setSize((known) =>
        known?.width === width && known.height === height ? known : { width, height },
      );
    };
    read();
    const observer = new ResizeObserver(read);
    observer.observe(element);
    return () => observer.disconnect();
  }, []);
  return [ref, size];
}
