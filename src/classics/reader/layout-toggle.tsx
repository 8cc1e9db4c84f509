import { useLayoutEffect, useRef } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import styles from './reader.module.css';
import type { LayoutSwitch } from './use-layout-switch.ts';

interface LayoutToggleProps {
  readonly isVertical: boolean;
  /** Letters may be too large for columns. */
  readonly isAvailable: boolean;
  readonly layoutSwitch: LayoutSwitch;
}

/** Turns lines into columns and back. It bears the sign of what it leads to. */
export function LayoutToggle({ isVertical, isAvailable, layoutSwitch }: LayoutToggleProps) {
  const text = useText();
  const type = useType();
  const button = useRef<HTMLButtonElement>(null);
  const { toggle, takeFocus } = layoutSwitch;
  useLayoutEffect(() => {
    if (takeFocus()) button.current!.focus({ preventScroll: true });
  }, [takeFocus]);
  const leadsToLines = isVertical || !isAvailable;
  return (
    <Pressable
      ref={button}
      className={styles.layoutToggle}
      // The circle doesn't grow with the text.
      style={{ ...type.serif(14, { height: 1 }), fontSize: 14 }}
      shape="circle"
      enabled={isAvailable}
      aria-label={text(isVertical ? 'readerSwitchToHorizontal' : 'readerSwitchToVertical')}
      testId="classics-layout-toggle"
      data-vertical={(isAvailable && isVertical) || undefined}
      onTap={toggle}
    >
      {text(leadsToLines ? 'readerHorizontalShort' : 'readerVerticalShort')}
    </Pressable>
  );
}
