/*
 * Finds where the opened sign stands in the given list, or else among the current shelf signs, and
 * starts FullSignView there. A sign that isn't in the list is put before it, at index 0.
 */
import { useState } from 'react';
import type { SignViewerArgs } from '#services/sign-viewer-args.ts';
import { useServices } from '#services/use-services.ts';
import { FullSignView } from './full-sign-view.tsx';

/** Shows signs as cards over the page that they were opened from. */
export function SignViewer({ sign, signs: given, ...args }: SignViewerArgs) {
  const services = useServices();
  // The initializer runs once per mount, so list and index stay matched when readings change
  // later.
  const [{ readings, signs, index }] = useState(() => {
    const readings = services.readings.current;
    const list = given ?? readings.shelfSigns;
    const index = list.findIndex(({ id }) => id === sign.id);
    return index < 0
      ? { readings, signs: [sign, ...list], index: 0 }
      : { readings, signs: list, index };
  });
  return <FullSignView {...args} signs={signs} initialIndex={index} readings={readings} />;
}
