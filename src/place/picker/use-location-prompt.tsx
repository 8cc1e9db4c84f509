/*
 * Puts a button in the place of its children while the permission for the location is undecided. A
 * tap starts the attempt in `useLocate`, and an outcome without a failure goes up through
 * `onPicked`. The children come back once the status is decided and no attempt is running.
 */
import type { ReactNode } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { Icon } from '#ui/icons/icon.tsx';
import type { LocationService } from '../location/location-service.ts';
import { useLocationStatus } from '../location/use-location-status.ts';
import type { PlacePickResult } from './place-field.ts';
import { ProgressRing } from './progress-ring.tsx';
import { useLocate } from './use-locate.ts';
import styles from './use-location-prompt.module.css';

interface UseLocationPromptProps {
  readonly service: LocationService;
  readonly onPicked: (result: PlacePickResult) => void;
  /** Shown once the user has answered the question for his location. */
  readonly children: ReactNode;
}

/** Offers to use the location, in the place of another control, until there is an answer. */
export function UseLocationPrompt({ service, onPicked, children }: UseLocationPromptProps) {
  const text = useText();
  const type = useType();
  const status = useLocationStatus(service);
  const { isBusy, locate } = useLocate(service, (outcome) => {
    // A failed attempt is passed on to nobody; what is shown afterwards follows from the status
    // alone.
    if (outcome.failure === undefined) onPicked(outcome.result);
  });
  // The status may change as soon as the question is answered, while the position is still being
  // sought. `isBusy` keeps the button with its ring in place until that is over.
  if (!isBusy && status !== 'notDetermined') return children;

  return (
    <Pressable
      className={styles.prompt}
      enabled={!isBusy}
      style={type.plain(13, { height: 1.25 })}
      testId="use-location-inline"
      onTap={locate}
    >
      {isBusy ? <ProgressRing size={12} /> : <Icon name="locate" size={13} />}
      {text(isBusy ? 'locatingProgress' : 'useCurrentLocation')}
    </Pressable>
  );
}
