import { classNames } from '../controls/class-names.ts';
import styles from './icon.module.css';
import { type IconName, iconGrid, iconPaths, iconStroke } from './icons.ts';

interface IconProps {
  readonly name: IconName;
  readonly size?: number;
  /** How thick its lines are, on a grid of 20. */
  readonly stroke?: number;
  readonly className?: string;
}

const turning = new Set<IconName>(['back', 'forward', 'send']);

/** In the colour of the text around it; whoever shows it gives it a name in words. */
export function Icon({ name, size = 20, stroke = iconStroke, className }: IconProps) {
  return (
    <svg
      className={classNames(styles.icon, turning.has(name) && styles.turns, className)}
      width={size}
      height={size}
      viewBox={`0 0 ${iconGrid} ${iconGrid}`}
      fill="none"
      stroke="currentColor"
      strokeWidth={stroke}
      strokeLinecap="round"
      strokeLinejoin="round"
      aria-hidden="true"
    >
      {iconPaths(name).map(({ outline, isFilled }, place) => (
        <path key={place} d={outline} {...(isFilled && { fill: 'currentColor', stroke: 'none' })} />
      ))}
    </svg>
  );
}
