import type { ComponentProps } from 'react';
import { radiansPerDegree } from '#calendar/angles.ts';
import { RoundSealGlyph } from '#ui/controls/glyph-ring.tsx';
import styles from './slip-sheet.module.css';

interface SlipSheetProps extends Omit<ComponentProps<'span'>, 'className'> {
  readonly isToday: boolean;
}

/** The paper of a slip with what it throws on the wall behind it. */
export const SlipSheet = ({ isToday, ...rest }: SlipSheetProps) => (
  <span {...rest} className={styles.sheet} data-today={isToday || undefined} />
);

const sealTilt = 8 * radiansPerDegree;

/** Hangs over the corner of a slip that was cast today. */
export const TodaySeal = (props: Omit<ComponentProps<'span'>, 'className'>) => (
  <span {...props} className={styles.seal} data-testid="slip-today-seal">
    <RoundSealGlyph glyph="今" diameter={24} glyphSize={11.5} tiltRadians={sealTilt} />
  </span>
);
