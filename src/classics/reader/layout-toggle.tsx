import { useText } from '#l10n/use-text.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import styles from './reader.module.css';

interface LayoutToggleProps {
  readonly isVertical: boolean;
  /** Letters may be too large for columns. */
  readonly isAvailable: boolean;
  readonly onToggle: () => void;
}

/** Turns lines into columns and back. It bears the sign of what it leads to. */
export function LayoutToggle({ isVertical, isAvailable, onToggle }: LayoutToggleProps) {
  const text = useText();
  const type = useType();
  const leadsToLines = isVertical || !isAvailable;
  return (
    <Pressable
      className={styles.layoutToggle}
      // The circle doesn't grow with the text.
      style={{ ...type.serif(14, { height: 1 }), fontSize: 14 }}
      shape="circle"
      enabled={isAvailable}
      aria-label={text(isVertical ? 'readerSwitchToHorizontal' : 'readerSwitchToVertical')}
      testId="classics-layout-toggle"
      data-vertical={(isAvailable && isVertical) || undefined}
      onTap={onToggle}
    >
      {text(leadsToLines ? 'readerHorizontalShort' : 'readerVerticalShort')}
    </Pressable>
  );
}
