/*
 * Keeps one fader from the first render on, shows it each new member set, and stops its motion
 * when the component goes.
 */
import { useEffect, useState } from 'react';
import { HighlightFader } from './highlight-fader.ts';

export function useHighlightFade(members: ReadonlySet<number> | undefined): HighlightFader {
  const [fader] = useState(() => new HighlightFader(members));
  useEffect(() => fader.show(members), [fader, members]);
  useEffect(() => () => fader.motion.stop(), [fader]);
  return fader;
}
