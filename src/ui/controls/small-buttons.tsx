/*
 * Builds small controls on top of Pressable, plus a chevron that is only a picture. The tile keeps
 * its own pressed state and passes it to its border and its children; the tint button leaves the
 * answer to Pressable. Colours reach the screen as inline styles or, for the close button, as a
 * custom property that the style sheet can read.
 */
import { type CSSProperties, type ReactNode, useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { type Color, cssColor } from '../color/color.ts';
import { Icon } from '../icons/icon.tsx';
import { classNames } from './class-names.ts';
import { Pressable, type PressableProps } from './pressable.tsx';
import styles from './small-buttons.module.css';

/** Takes on a tint of its text's colour while it is pressed. */
export function PressTintButton({ className, ...rest }: PressableProps) {
  // The caller's props are spread first, so a press passed in is overridden, while className is
  // taken out beforehand and joined to the tint's class.
  return (
    <Pressable
      {...rest}
      press={{ scale: 0.98, opacity: 1 }}
      className={classNames(styles.tinted, className)}
    />
  );
}

interface PressableTileProps {
  readonly label: string;
  readonly enabled?: boolean;
  readonly padding?: CSSProperties['padding'];
  readonly fill: Color;
  readonly border: Color;
  readonly pressedBorder?: Color;
  /**
   * Called on each render with the pressed state, so the content can change together with the
   * border.
   */
  readonly children: (isPressed: boolean) => ReactNode;
  readonly onTap: () => void;
  readonly testId?: string;
}

/** A tile whose border and content answer to the finger. */
export function PressableTile(props: PressableTileProps) {
  const { label, enabled, padding, fill, border, pressedBorder = border, testId } = props;
  // True from touch down until lift or cancel. Without the cancel handler, a touch that is broken
  // off would leave the tile looking pressed.
  const [isPressed, setPressed] = useState(false);
  return (
    <Pressable
      className={styles.tile}
      press={false}
      enabled={enabled}
      style={{
        padding,
        backgroundColor: cssColor(fill),
        borderColor: cssColor(isPressed ? pressedBorder : border),
      }}
      aria-label={label}
      testId={testId}
      onTapDown={() => setPressed(true)}
      onTapUp={() => setPressed(false)}
      onTapCancel={() => setPressed(false)}
      onTap={props.onTap}
    >
      {props.children(isPressed)}
    </Pressable>
  );
}

interface RoundCloseButtonProps {
  readonly onTap: () => void;
  /** The skin's ink unless the ground is a photo or the like. */
  readonly color?: string;
  readonly testId?: string;
}

export function RoundCloseButton({ onTap, color, testId }: RoundCloseButtonProps) {
  const text = useText();
  // Without a colour, or with an empty one, no inline --close-ink is set.
  return (
    <Pressable
      className={styles.close}
      aria-label={text('closeAction')}
      style={color ? ({ '--close-ink': color } as CSSProperties) : undefined}
      testId={testId}
      onTap={onTap}
    >
      <span className={styles.disc}>
        <Icon name="close" size={18} />
      </span>
    </Pressable>
  );
}

export const PhotoViewerCloseButton = ({ onTap }: Pick<RoundCloseButtonProps, 'onTap'>) => (
  <RoundCloseButton color="#e9e4d8" testId="photo-viewer-close" onTap={onTap} />
);

/** Points down, and up after half a turn. */
export function TurningChevron({
  color,
  turn,
}: {
  readonly color?: string;
  /**
   * In whole turns: 0 points down, 0.5 is 180 degrees and points up, and values between give a
   * slanted chevron.
   */
  readonly turn: number;
}) {
  // The browser turns a box by itself, but paints a turning picture on each frame.
  return (
    <span className={styles.chevron} style={{ color, rotate: `${turn}turn` }}>
      <svg
        width={12}
        height={12}
        viewBox="0 0 12 12"
        fill="none"
        stroke="currentColor"
        strokeWidth={1.4}
        strokeLinecap="round"
        strokeLinejoin="round"
        aria-hidden="true"
      >
        <path d="m2 4 4 4 4-4" />
      </svg>
    </span>
  );
}
