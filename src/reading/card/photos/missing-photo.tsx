import type { CSSProperties } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { classNames } from '#ui/controls/class-names.ts';
import styles from './photos.module.css';

interface MissingPhotoProps {
  readonly reason: 'photoNotOnDevice' | 'photoLoadFailed';
  readonly style?: CSSProperties | undefined;
  readonly className?: string | undefined;
}

/** Words in the place of a photo that can't be shown. */
export function MissingPhoto({ reason, style, className }: MissingPhotoProps) {
  const text = useText();
  return (
    <span className={classNames(styles.missing, className)} style={style}>
      {text(reason)}
    </span>
  );
}
