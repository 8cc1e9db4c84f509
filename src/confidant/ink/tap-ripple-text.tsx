import {
  type CSSProperties,
  type MouseEvent,
  type ReactNode,
  useEffect,
  useRef,
  useState,
} from 'react';
import { Pressable } from '#ui/controls/pressable.tsx';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import styles from './tap-ripple-text.module.css';

/** What opens comes while the ink still spreads. */
const actMs = 160;

interface Ripple {
  readonly count: number;
  readonly x: number;
  readonly y: number;
}

interface TapRippleTextProps {
  readonly onTap: () => void;
  readonly children: ReactNode;
}

/** Words that answer a tap with a drop of ink and rise a little before they act. */
export function TapRippleText({ onTap, children }: TapRippleTextProps) {
  const [ripple, setRipple] = useState<Ripple>();
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);

  function tap({ clientX, clientY, currentTarget, detail }: MouseEvent<HTMLElement>) {
    if (prefersReducedMotion()) return onTap();
    const { left, top, width, height } = currentTarget.getBoundingClientRect();
    // A key has no place on the screen.
    const [x, y] = detail === 0 ? [width / 2, height / 2] : [clientX - left, clientY - top];
    setRipple({ count: (ripple?.count ?? 0) + 1, x, y });
    clearTimeout(timer.current);
    timer.current = setTimeout(onTap, actMs);
  }

  return (
    <Pressable className={styles.text} press={false} onTap={tap}>
      {ripple && (
        <span
          key={`drop ${ripple.count}`}
          className={styles.drop}
          style={{ left: ripple.x, top: ripple.y } as CSSProperties}
        />
      )}
      <span key={ripple?.count} className={ripple && styles.lifted}>
        {children}
      </span>
    </Pressable>
  );
}
