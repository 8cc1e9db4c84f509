/*
 * Draws the plus button of the dock. Dimming is only a data attribute for the stylesheet, so a
 * dimmed button still passes its tap to onTap, and whoever gives onTap has to deal with it.
 */
import { useText } from '#l10n/use-text.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import styles from './paper-dock.module.css';

interface PhotoButtonProps {
  /** Still says why when it is tapped. */
  readonly isDimmed: boolean;
  readonly onTap: () => void;
}

export function PhotoButton({ isDimmed, onTap }: PhotoButtonProps) {
  const text = useText();
  return (
    <Pressable
      className={styles.photo}
      aria-label={text('meAddPhotos')}
      data-dimmed={isDimmed || undefined}
      testId="paper-dock-photo"
      onTap={onTap}
    >
      <span className={styles.plus}>
        <Icon name="plus" size={18} />
      </span>
    </Pressable>
  );
}
