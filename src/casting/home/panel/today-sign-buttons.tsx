/*
 * Offers today's sign as a button that opens it on the home screen and, outside the 'cn' zone, a
 * second one that opens its paper. Where that second button is shown, an effect prepares the paper
 * ahead of the tap, with the locale name of the current text.
 */
import { type ReactNode, useEffect } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { openSignPaper, prepareSignPaper } from '#services/sign-paper.ts';
import { useServices } from '#services/use-services.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { useHome } from './home-context.ts';
import styles from './today-sign-buttons.module.css';

/** Leads from the home screen to today's sign and to its paper. */
export function TodaySignButtons({ sign }: { readonly sign: SignResult }) {
  const home = useHome();
  const { zone } = useServices();
  const text = useText();
  // This one flag governs both the preparation and the button, so nothing is prepared where the
  // paper can't be opened from here.
  const isReadHere = zone !== 'cn';
  // Runs again when the text changes, so that the preparation follows a change of language.
  useEffect(() => {
    if (isReadHere) prepareSignPaper(text.localeName);
  }, [isReadHere, text]);
  return (
    <div className={styles.buttons}>
      <Button testId="home-wide-open-sign" onTap={() => home.openCastResult(sign)}>
        {text('homeOpenTodaysCard')}
      </Button>
      {isReadHere && (
        <Button testId="home-wide-read-sign" onTap={() => void openSignPaper(sign)}>
          {text('cardRead')}
        </Button>
      )}
    </div>
  );
}

interface ButtonProps {
  readonly testId: string;
  readonly onTap: () => void;
  readonly children: ReactNode;
}

function Button({ testId, onTap, children }: ButtonProps) {
  const type = useType();
  return (
    <Pressable
      className={styles.button}
      radius={22}
      style={type.plain(13, { height: 1.3, em: 0.06 })}
      testId={testId}
      onTap={onTap}
    >
      {children}
    </Pressable>
  );
}
