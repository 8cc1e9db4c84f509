/*
 * Frames whatever card face it is given in the box of the full sign and sets the action bar below
 * it, with handlers that do nothing, so that a scene can show a card without acting on one. Which
 * actions are offered still depends on the services: reading is withheld in the `cn` zone, asking
 * where `useOffersAsk` says no.
 */
import type { ReactNode } from 'react';
import { cardBox } from '#reading/card/viewer/full-sign-layout.ts';
import { SignActionBar } from '#reading/card/viewer/sign-action-bar.tsx';
import { useOffersAsk } from '#services/use-confidant.ts';
import { useServices } from '#services/use-services.ts';
import styles from './scenes.module.css';

/**
 * Passed in place of `undefined`, which is how an action that is not offered reaches the bar.
 */
const ignore = () => {};

interface IntroSignMockupProps {
  readonly highlighted: ReadonlySet<string>;
  readonly hasNote?: boolean;
  readonly children: ReactNode;
}

/** One face of a card, with what can be done below it. */
export function IntroSignMockup({ highlighted, hasNote = false, children }: IntroSignMockupProps) {
  const { zone } = useServices();
  const offersAsk = useOffersAsk();
  return (
    <div className={styles.sign}>
      <div className={styles.card} style={cardBox}>
        {children}
      </div>
      <div className={styles.actions}>
        <SignActionBar
          highlighted={highlighted}
          hasNote={hasNote}
          kept={false}
          onRead={zone === 'cn' ? undefined : ignore}
          onAsk={offersAsk ? ignore : undefined}
          onNote={ignore}
          onKeep={ignore}
          onSend={ignore}
        />
      </div>
    </div>
  );
}
