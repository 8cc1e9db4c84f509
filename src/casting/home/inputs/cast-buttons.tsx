/*
 * Renders two text buttons of the home page, both thin wrappers around Pressable that hand the tap
 * straight to the caller. The first takes a fixed width and falls back on a localized label; the
 * second grows with the label it is given.
 */
import { useText } from '#l10n/use-text.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import styles from './cast-buttons.module.css';

interface CastPillProps {
  readonly label?: string;
  readonly enabled?: boolean;
  readonly width: number;
  /** A finger that rests on it does the same as a tap. */
  readonly heedsLongPress?: boolean;
  readonly onTap: () => void;
  readonly testId?: string;
}

/** The wide button that casts. */
export function CastPill(props: CastPillProps) {
  // Both flags count as true when left out, so a caller has to pass false to disable the button or
  // to drop the long press.
  const { label, enabled = true, width, heedsLongPress = true, onTap, testId } = props;
  const text = useText();
  const type = useType();
  return (
    <Pressable
      className={styles.pill}
      enabled={enabled}
      press={{ scale: 0.97, opacity: 0.92 }}
      style={{ ...type.plain(15, { height: 1.2, em: 0.14 }), inlineSize: width }}
      testId={testId}
      onTap={onTap}
      {...(heedsLongPress && { onLongPress: onTap })}
    >
      <span className={styles.dot} />
      {label ?? text('castCardAction')}
    </Pressable>
  );
}

interface RerollButtonProps {
  readonly label: string;
  readonly onTap: () => void;
}

/**
 * The 116 is a minimum: a short label still gets that width, a longer one widens the button.
 */
export function RerollButton({ label, onTap }: RerollButtonProps) {
  const type = useType();
  return (
    <Pressable
      className={styles.reroll}
      press={{ scale: 0.97, opacity: 0.92 }}
      style={{ ...type.plain(15, { height: 1.2, em: 0.12 }), minInlineSize: 116 }}
      testId="home-coins-reroll"
      onTap={onTap}
    >
      {label}
    </Pressable>
  );
}
