import { useEffect, useRef, useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { flagIn } from '#platform/preferences.ts';
import { useServices } from '#services/use-services.ts';
import { appLayers } from '#ui/pages/layer-stack.ts';
import { useValue } from '#ui/use-value.ts';
import { Notice } from './notice.tsx';

const toldKey = 'tessavel_clearing_told';

/**
 * Asks the browser to keep what is here when people look at it, in the Daybook: some ask them in
 * turn, and over their first card the question would only be in the way. After a no, it says what
 * that may mean, once and there alone.
 */
export function ClearingNotice() {
  const { platform, settings, readings, shell } = useServices();
  const { preferences } = settings;
  const text = useText();
  const isAtDaybook = useValue(shell.currentTab) === 'shelf';
  const isAtRest = useValue(appLayers.state).layers.length === 0 && isAtDaybook;
  const isAsked = useRef(false);
  const [lasts, setLasts] = useState<boolean>();
  const [place, setPlace] = useState<'waits' | 'stands' | 'closed'>('waits');
  useEffect(() => {
    const isOver = isAsked.current || platform.isPrivate || flagIn(preferences, toldKey);
    if (!isAtDaybook || isOver || !readings.current.hasOwnSigns) return;
    isAsked.current = true;
    void platform.askForLastingStorage().then(setLasts);
  }, [isAtDaybook, platform, preferences, readings]);

  // It moves what is below, so it comes while nothing is open there, and then stays.
  if (place === 'waits' && lasts === false && isAtRest && !platform.isInstalled())
    setPlace('stands');
  const isStanding = place === 'stands';
  if (isStanding && !isAtDaybook) setPlace('closed');
  useEffect(() => {
    if (!isStanding) return;
    const noteTold = () => void preferences.set(toldKey, true);
    // Who closes the app may never come back to the notice.
    const stop = platform.lifecycle.state.listen(noteTold);
    return () => {
      stop();
      noteTold();
    };
  }, [isStanding, platform, preferences]);
  if (!isStanding) return null;
  const beginsEmpty = platform.notifications.permission() === 'home screen only';
  const message = [text('mayBeCleared'), beginsEmpty && text('homeScreenBeginsEmpty')];
  return <Notice message={message.filter(Boolean).join('\n')} onClose={() => setPlace('closed')} />;
}
