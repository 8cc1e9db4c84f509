/*
 * Turns the calls its owner hands over into a row or column of round buttons. What `actionsOf`
 * leaves in is laid out by `measuresFor` in a row, or with fixed measures in a column, and the
 * widest label then limits the letter size of them all. The entrance bypasses React's rendering: a
 * layout effect listens to the moving value and writes opacity, translate and scale straight onto
 * the bar's children, each of which carries its place in `data-place`.
 */
import { type CSSProperties, type ReactNode, useLayoutEffect } from 'react';
import type { Listenable } from '#base/notifier.ts';
import { clamp } from '#base/numbers.ts';
import { hasShortLabels } from '#l10n/language-traits.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { classNames } from '#ui/controls/class-names.ts';
import { GlyphRing } from '#ui/controls/glyph-ring.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { atMost, useType } from '#ui/controls/use-type.ts';
import { Icon } from '#ui/icons/icon.tsx';
import type { IconName } from '#ui/icons/icons.ts';
import { useSize } from '#ui/layout/use-size.ts';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { AnimatedText } from '#ui/motion/animated-text.tsx';
import { cubic } from '#ui/motion/curves.ts';
import { drawThisFrame } from '#ui/motion/frame-loop.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { emTextStyle } from '#ui/text/styles.ts';
import { measureLine } from '#ui/text/text-layout.ts';
import styles from './sign-action-bar.module.css';

/**
 * Read afresh at each drawing, so that a new value needs no render of the bar.
 */
export interface MovingValue extends Listenable {
  readonly value: number;
}

export interface SignActionBarProps {
  readonly vertical?: boolean;
  readonly hasNote: boolean;
  readonly kept: boolean;
  /** The actions come in one after another with it, from 0 to 1. */
  readonly entrance?: MovingValue | undefined;
  /** By their glyphs: the others step back. */
  readonly highlighted?: ReadonlySet<string>;
  /** An action without a call isn't offered. */
  readonly onRead?: (() => void) | undefined;
  readonly onAsk?: (() => void) | undefined;
  readonly onNote: () => void;
  readonly onKeep: () => void;
  readonly onSend?: (() => void) | undefined;
}

interface Action {
  /**
   * Serves as React key, test id and `data-action`, and is what `highlighted` is matched against,
   * so it stays the same in every language.
   */
  readonly glyph: string;
  readonly icon: IconName;
  readonly label: string;
  readonly onTap: () => void;
}

/** The place in the full bar counts for the entrance, whatever is left out. */
type PlacedAction = Action & { readonly place: number };

/**
 * The place is taken before actions without a call drop out: with no `onAsk`, 记 still has place 2
 * and keeps its moment in the entrance. Notes and keeping have required calls, so the list is
 * never empty.
 */
function actionsOf(text: Text, props: SignActionBarProps): readonly PlacedAction[] {
  const { hasNote, kept, onRead, onAsk, onNote, onKeep, onSend } = props;
  const all: readonly (Omit<Action, 'onTap'> & { onTap: (() => void) | undefined })[] = [
    { glyph: '读', icon: 'read', label: text('cardRead'), onTap: onRead },
    { glyph: '问', icon: 'ask', label: text('askAction'), onTap: onAsk },
    {
      glyph: '记',
      icon: 'note',
      label: text(hasNote ? 'cardEditNote' : 'cardNote'),
      onTap: onNote,
    },
    { glyph: '藏', icon: 'keep', label: text(kept ? 'cardKept' : 'cardKeep'), onTap: onKeep },
    { glyph: '送', icon: 'share', label: text('shareAction'), onTap: onSend },
  ];
  return all.flatMap(({ onTap, ...action }, place) => (onTap ? { ...action, onTap, place } : []));
}

interface Measures {
  readonly item: number;
  readonly icon: number;
  readonly sides: number;
  /** Between two actions; their labels may reach into it. */
  readonly gap: number;
  /**
   * When false, the label is still there as `aria-label` and as the button's title.
   */
  readonly showsLabels: boolean;
}

/**
 * Shares out a row. Five short labels in 402 get items of 60 and sides of 24, which leaves 402 -
 * 48 - 300 = 54, or 9 for each of six gaps. Long labels get 354 / 5 = 70.8 each and no gap.
 */
function measuresFor(width: number, count: number, hasShortLabels: boolean): Measures {
  const showsLabels = width >= 300;
  // Five bare buttons take 220. At 290 the 35 left on either side is cut to 10; below 220 the
  // sides stop at 0 instead of going negative.
  if (!showsLabels)
    return {
      showsLabels,
      item: 44,
      icon: 20,
      sides: clamp((width - count * 44) / 2, 0, 10),
      gap: 0,
    };
  const wide = width >= 348;
  const item = wide ? 60 : width < 320 ? 52 : 54;
  const sides = wide ? 24 : clamp((width - count * item) / 2, 0, 12);
  // Longer words share all the room there is.
  const shared = hasShortLabels ? item : (width - 2 * sides) / count;
  // One gap more than there are actions, as the space before the first and after the last counts
  // too.
  const gap = (width - 2 * sides - count * shared) / (count + 1);
  return { showsLabels, item: shared, icon: 22, sides, gap };
}

const comes = cubic(0.05, 0.7, 0.1, 1);

/** What can be done with a sign, each by a round button. */
export function SignActionBar(props: SignActionBarProps) {
  const { vertical = false, kept, entrance, highlighted } = props;
  const text = useText();
  const type = useType();
  const [ref, size] = useSize<HTMLDivElement>();
  const { textScale } = useWindowData();
  const isLarge = textScale > 1.3;
  const actions = actionsOf(text, props);
  // Until the bar is measured, or while its width is 0, it is laid out as if 402 wide. Large text
  // is treated like long words, whatever the language. A column doesn't depend on the width at
  // all.
  const measures = vertical
    ? { item: 56, icon: 20, sides: 0, gap: 0, showsLabels: true }
    : measuresFor(size?.width || 402, actions.length, !isLarge && hasShortLabels(type.language));
  // Gives 48 around an icon of 22 and 44 around one of 20, which just fills the narrow item of 44.
  const circle = measures.icon + (measures.icon === 22 ? 26 : 24);
  const labelSize = isLarge ? 10 : vertical ? 10.5 : 11;
  // Large letters need the room.
  const em = isLarge ? 0 : 0.14;
  const labelStyle = type.plain(labelSize, { height: vertical ? 1.2 : 1.3, em });
  // No label may grow into its neighbour.
  const room = measures.item + measures.gap - 5;
  // Has to use the same language, size and spacing as `labelStyle`, or the widths measured with it
  // won't be those drawn.
  const measured = emTextStyle(0, { language: type.language, size: labelSize, em });
  const widest = Math.max(...actions.map(({ label }) => measureLine(label, measured).width));
  // Width grows in step with size: if the widest label takes 80 at size 11 and the room is 64, 11
  // * 64 / 80 gives 8.8. One limit for all keeps the labels equal in size.
  const widestFit = (labelSize * room) / widest;
  // Changes just what the seal shows; the comparisons with 藏 below go by the action's own glyph.
  const keepGlyph = { ja: '蔵' }[type.language as string] ?? '藏';

  // Without a dependency list this runs after every render, so an action that has just been added
  // gets its styles before it is painted. The cleanup ends the listening of the render before.
  useLayoutEffect(() => {
    if (!entrance) return;
    const draw = () => {
      const isStill = prefersReducedMotion();
      // Counts on the bar's direct children being the elements with `data-place`; a wrapper
      // between them would make the place NaN.
      for (const element of ref.current?.children ?? []) {
        const place = Number((element as HTMLElement).dataset.place);
        // On a span of 384 each action takes 240 and starts 36 after the one before. Place 0 is
        // done at 240 / 384 = 0.625, while place 4 starts at 144 / 384 = 0.375 and ends exactly at
        // 1.
        const share = clamp((entrance.value * 384 - 36 * place) / 240, 0, 1);
        // With reduced motion all fade in together by the plain value, and the empty strings below
        // clear any shift or scale already set. It is asked at each drawing, so a change counts
        // midway too.
        const progress = isStill ? entrance.value : comes(share);
        const { style } = element as HTMLElement;
        style.opacity = `${progress}`;
        style.translate = isStill ? '' : `0 ${28 * (1 - progress)}px`;
        style.scale = isStill ? '' : `${0.85 + 0.15 * progress}`;
      }
    };
    // Drawn at once so that the first paint already has the entrance's current state; later
    // changes go through the frame loop.
    draw();
    return entrance.listen(() => drawThisFrame(draw));
  });

  return (
    <div
      ref={ref}
      className={classNames(styles.bar, vertical && styles.vertical)}
      style={
        {
          paddingInline: vertical ? 0 : measures.sides,
          '--label-reach': `${measures.gap}px`,
        } as CSSProperties
      }
      data-testid={vertical ? 'sign-actions-vertical' : 'sign-actions-horizontal'}
    >
      {actions.map(({ glyph, icon, label, onTap, place }) => (
        <div
          key={glyph}
          data-place={place}
          data-faint={highlighted && !highlighted.has(glyph)}
          style={{ inlineSize: measures.item }}
        >
          <Pressable
            className={styles.action}
            radius={12}
            press={{ scale: 0.92, opacity: 0.82 }}
            aria-label={label}
            aria-pressed={glyph === '藏' ? kept : undefined}
            title={measures.showsLabels ? undefined : label}
            testId={`sign-act-${glyph}`}
            onTap={onTap}
          >
            <Circle size={circle} glyph={glyph}>
              <Icon name={icon} size={measures.icon} />
              {glyph === '藏' && (
                <span className={styles.seal}>
                  <GlyphRing stamped={kept} glyph={keepGlyph} diameter={circle} glyphSize={12}>
                    <Icon name="keep_fill" size={measures.icon} />
                  </GlyphRing>
                </span>
              )}
            </Circle>
            {measures.showsLabels && (
              <AnimatedText
                className={styles.label}
                text={label}
                alignment="start center"
                style={atMost(`${widestFit}px`, labelStyle)}
              />
            )}
          </Pressable>
        </div>
      ))}
    </div>
  );
}

interface CircleProps {
  readonly size: number;
  readonly glyph: string;
  readonly children: ReactNode;
}

/**
 * Passes its size on as a custom property, for the stylesheet to use.
 */
const Circle = ({ size, glyph, children }: CircleProps) => (
  <span
    className={styles.circle}
    style={{ '--circle': `${size}px` } as CSSProperties}
    data-action={glyph}
  >
    {children}
  </span>
);
