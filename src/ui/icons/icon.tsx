import { classNames } from '../controls/class-names.ts';
import styles from './icon.module.css';
import { type IconName, type IconPath, iconGrid, iconPaths, iconStroke } from './icons.ts';

interface DrawnIconProps {
  readonly paths: readonly IconPath[];
  readonly size?: number;
  /** How thick its lines are, on a grid of 20. */
  readonly stroke?: number;
  readonly className?: string;
}

interface IconProps extends Omit<DrawnIconProps, 'paths'> {
  readonly name: IconName;
}

const turning = new Set<IconName>(['back', 'forward', 'send']);

/** In the colour of the text around it; whoever shows it gives it a name in words. */
export function Icon({ name, className, ...rest }: IconProps) {
  const turns = turning.has(name) && styles.turns;
  return <DrawnIcon {...rest} paths={iconPaths(name)} className={classNames(turns, className)} />;
}

/** For drawings that only some pages load. */
export function DrawnIcon({ paths, size = 20, stroke = iconStroke, className }: DrawnIconProps) {
  return (
    <svg
      className={classNames(styles.icon, className)}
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
      {paths.map(({ outline, isFilled }, place) => (
        <path key={place} d={outline} {...(isFilled && { fill: 'currentColor', stroke: 'none' })} />
      ))}
    </svg>
  );
}
