/*
 * Makes a pressable button out of an icon and a spoken label, and from it the button that goes
 * back. Going back is only a request to the surrounding layer; without a layer, a tap does
 * nothing.
 */
import { useText } from '#l10n/use-text.tsx';
import { Icon } from '../icons/icon.tsx';
import type { IconName } from '../icons/icons.ts';
import { useLayer } from '../pages/layer-host.tsx';
import { classNames } from './class-names.ts';
import styles from './icon-button.module.css';
import { Pressable, type PressableProps } from './pressable.tsx';

interface IconButtonProps extends Omit<PressableProps, 'children' | 'shape' | 'radius'> {
  readonly icon: IconName;
  /** What it does, in words. */
  readonly label: string;
  readonly size?: number;
}

/**
 * `rest` is spread first, so the label and the joined classes can't be overwritten by it.
 */
export function IconButton({ icon, label, size, className, ...rest }: IconButtonProps) {
  return (
    <Pressable {...rest} className={classNames(styles.button, className)} aria-label={label}>
      <Icon name={icon} size={size} />
    </Pressable>
  );
}

/** Asks the page around it to close; the page may decline. */
export function BackButton({ className }: { readonly className?: string }) {
  const text = useText();
  const layer = useLayer();
  return (
    <IconButton
      icon="back"
      data-back
      label={text('backAction')}
      className={className}
      onTap={() => layer?.dismiss()}
    />
  );
}
