/*
 * Shows a large icon, an optional message and one button with a forward chevron; the caller
 * decides all wording and where the tap leads.
 */
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { Icon } from '#ui/icons/icon.tsx';
import type { IconName } from '#ui/icons/icons.ts';
import { ForwardChevron } from '#ui/text/chevrons.tsx';
import styles from './activity.module.css';

interface ActivityEmptyPanelProps {
  readonly icon: IconName;
  /**
   * Already localized. Left out or empty, it gives no paragraph, and the icon stands directly
   * above the button.
   */
  readonly message?: string | undefined;
  /**
   * Also localized by the caller; the chevron is added here and should not be part of it.
   */
  readonly action: string;
  readonly onTap: () => void;
}

/** Says what is missing and leads to where it is made. */
export function ActivityEmptyPanel({ icon, message, action, onTap }: ActivityEmptyPanelProps) {
  const type = useType();
  return (
    <div className={styles.empty} data-testid="me-empty">
      <Icon name={icon} size={64} stroke={0.5} />
      {message && <p style={type.plain(13, { height: 1.8 })}>{message}</p>}
      <Pressable className={styles.emptyAction} style={type.plain(14)} onTap={onTap}>
        {action} <ForwardChevron />
      </Pressable>
    </div>
  );
}
