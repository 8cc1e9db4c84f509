import { type ReactNode, useEffect, useState } from 'react';
import type { ValueNotifier } from '#base/notifier.ts';
import styles from './turn-flash.module.css';

const litMs = 1440;

interface TurnFlashProps {
  /** The id of a message whose turn is to light up; the turn that has it takes it out again. */
  readonly request: ValueNotifier<string | undefined> | undefined;
  readonly ids: readonly (string | undefined)[];
  readonly children: ReactNode;
}

/** Lights up for a moment when someone was led to this turn. */
export function TurnFlash({ request, ids, children }: TurnFlashProps) {
  // Asked for again while it is lit, it stays so from then on.
  const [light, setLight] = useState<object>();
  const known = ids.join(' ');
  useEffect(() => {
    if (!request) return;
    const look = () => {
      const { value } = request;
      if (value === undefined || !known.split(' ').includes(value)) return;
      request.value = undefined;
      setLight({});
    };
    look();
    return request.listen(look);
  }, [request, known]);
  useEffect(() => {
    if (!light) return;
    const timer = setTimeout(() => setLight(undefined), litMs);
    return () => clearTimeout(timer);
  }, [light]);
  return (
    <div className={styles.turn} data-lit={light ? '' : undefined}>
      {children}
    </div>
  );
}
