/*
 * Lets the reader mark an answer as helpful or take that back. It keeps no state: a tap reports
 * the opposite of isHelpful, and the look changes when the new value comes in.
 */
import { useText } from '#l10n/use-text.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { sharedSound } from '#ui/sound/sound-service.ts';
import styles from './helpful-toggle.module.css';

interface HelpfulToggleProps {
  readonly isHelpful: boolean;
  readonly onChange: (isHelpful: boolean) => void;
}

export function HelpfulToggle({ isHelpful, onChange }: HelpfulToggleProps) {
  const text = useText();
  const type = useType();
  return (
    <Pressable
      className={styles.toggle}
      style={type.plain(11.5, { em: 0.06 })}
      press={{ scale: 1, opacity: 0.6 }}
      aria-pressed={isHelpful}
      aria-label={text(isHelpful ? 'askMarkedHelpful' : 'feedbackHelpful')}
      testId="ask-helpful"
      onTap={() => {
        // Felt when marking, not when taking the mark back. It has to look at the value from
        // before the change.
        if (!isHelpful) sharedSound.lightHaptic();
        onChange(!isHelpful);
      }}
    >
      <span className={styles.dot} data-testid={isHelpful ? 'ask-helpful-dot' : undefined} />
      {text('feedbackHelpful')}
    </Pressable>
  );
}
