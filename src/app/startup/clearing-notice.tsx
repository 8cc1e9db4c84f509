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
 * turn, and over their first card the question would only be in the way. After a no, it says once
 * what that may mean.
 */
export function ClearingNotice() {
  const { platform, settings, readings, shell } = useServices();
  const { preferences } = settings;
  const text = useText();
  const isAtDaybook = useValue(shell.currentTab) === 'shelf';
  // Elsewhere it would lie on the controls of a card or a page.
  const isInSight = useValue(appLayers.state).layers.length === 0 && isAtDaybook;
  const isAsked = useRef(false);
  const [lasts, setLasts] = useState<boolean>();
  const [isClosed, setClosed] = useState(false);
  useEffect(() => {
    const isOver = isAsked.current || platform.isPrivate || flagIn(preferences, toldKey);
    if (!isAtDaybook || isOver || !readings.current.hasOwnSigns) return;
    isAsked.current = true;
    void platform.askForLastingStorage().then(setLasts);
  }, [isAtDaybook, platform, preferences, readings]);

  if (lasts !== false || isClosed || !isInSight || platform.isInstalled()) return null;
  const close = () => {
    setClosed(true);
    void preferences.set(toldKey, true);
  };
  return <Notice message={text('mayBeCleared')} onClose={close} />;
}
