import { type RefObject, useLayoutEffect, useRef, useState } from 'react';

const listeners = new WeakMap<Element, (isNear: boolean) => void>();
let observer: IntersectionObserver | undefined;

function observerOfAll(): IntersectionObserver {
  // Pages slide in from outside, and lists scroll: a picture is drawn before it comes into view.
  const margins = { rootMargin: '100%', scrollMargin: '100%' };
  observer ??= new IntersectionObserver((changes) => {
    for (const { target, isIntersecting } of changes) listeners.get(target)?.(isIntersecting);
  }, margins);
  return observer;
}

/** Whether an element is in view or may soon be; until that is known, it counts as told. */
export function useNearView(untilKnown = true): [RefObject<HTMLDivElement | null>, boolean] {
  const ref = useRef<HTMLDivElement>(null);
  const [isNear, setIsNear] = useState(untilKnown);
  useLayoutEffect(() => {
    const element = ref.current!;
    listeners.set(element, setIsNear);
    const all = observerOfAll();
    all.observe(element);
    return () => all.unobserve(element);
  }, []);
  return [ref, isNear];
}
