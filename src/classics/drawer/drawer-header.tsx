/*
 * Draws the drawer's header, which holds two rows in one place: title and tools for the resting
 * drawer, ways out for the open one. The followers derive opacity, shift and inertness from the
 * shared motion, so the rows change over with the finger as well as with an animation. Taps go
 * back the other way, to the motion to expand and to the layer to close. The whole header carries
 * the handle mark, so a pull on it moves the drawer even when the text could scroll.
 */
import { clamp, shareBetween } from '#base/numbers.ts';
import { useText } from '#l10n/use-text.tsx';
import type { ClassicsDrawerArgs } from '#services/classics-args.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { Icon } from '#ui/icons/icon.tsx';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { easeOut, leave } from '#ui/motion/curves.ts';
import { useFollowed } from '#ui/motion/use-followed.ts';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { BackChevron, ForwardChevron } from '#ui/text/chevrons.tsx';
import styles from './drawer.module.css';
import { handleMark, useDrawerMotion } from './drawer-frame.tsx';

/** Keeps the arrow beside the last word. */
const nbsp = '\u00a0';

/**
 * Expansion at which the resting row has faded out. From here up to comesAt neither row can be
 * used, so a tap in mid-change hits no button that is hardly visible.
 */
const goneAt = 0.5;
const comesAt = 0.85;
/** As a share of the drawer's way in. */
const entersAt = 200 / 440;

/** Even the same value again would cost its styles anew. */
function setInert(element: HTMLElement, isInert: boolean): void {
  if (element.inert !== isInert) element.inert = isInert;
}

/** Names the passage while the drawer rests; over an open one are the ways out. */
export function DrawerHeader({ title, backToSign }: Omit<ClassicsDrawerArgs, 'anchor'>) {
  const text = useText();
  const type = useType();
  const layer = useLayer();
  const { top } = useWindowData().padding;
  const motion = useDrawerMotion();
  const { offset, entrance } = motion;

  // Only an open drawer reaches below the phone's bar.
  const header = useFollowed<HTMLDivElement>([offset], ({ style }) => {
    // At rest the header is shifted up by the whole top padding, fully open by nothing: with a
    // padding of 40 and an expansion of 0.25 it stands at -30 pixels.
    style.translate = `0 ${(motion.expansion - 1) * top}px`;
  });
  // Expansion is computed from the offset, so following the offset is enough to keep up with it.
  const handle = useFollowed<HTMLDivElement>([offset], ({ style }) => {
    style.opacity = `${1 - motion.expansion}`;
  });
  // Two factors: the first brings the row in during the later part of the entrance, the second
  // takes it away as the drawer opens. An expansion of 0.25 is half of the way to goneAt, so 0.5
  // goes into the leaving curve.
  const resting = useFollowed<HTMLDivElement>([offset, entrance], ({ style }) => {
    const entered = easeOut(shareBetween(entersAt, 1, entrance.value));
    style.opacity = `${entered * (1 - leave(clamp(motion.expansion / goneAt, 0, 1)))}`;
  });
  // Only the tools become inert. The title stays outside them, so it can still be read out and
  // hold the focus while it is transparent.
  const restingTools = useFollowed<HTMLDivElement>([offset], (element) => {
    setInert(element, motion.expansion >= goneAt);
  });
  const open = useFollowed<HTMLDivElement>([offset], (element) => {
    element.style.opacity = `${easeOut(shareBetween(comesAt, 1, motion.expansion))}`;
    // Inert up to and including comesAt, so the invisible buttons of a resting drawer take neither
    // taps nor focus.
    setInert(element, motion.expansion <= comesAt);
  });

  // Without a layer around it the tap does nothing.
  const close = () => layer?.dismiss();
  const link = type.plain(13, { height: 1.2, em: 0.04 });
  return (
    <div
      ref={header}
      className={styles.header}
      data-testid="classics-drawer-header"
      {...{ [handleMark]: true }}
    >
      <div ref={handle} className={styles.handle} />
      <div ref={resting} className={styles.resting}>
        <h2 className={styles.title} style={link} data-first-focus>
          {title}
        </h2>
        <div ref={restingTools} className={styles.restingTools}>
          <Pressable
            className={styles.link}
            style={link}
            aria-expanded={false}
            testId="classics-drawer-expand"
            onTap={() => {
              // Not awaited: the focus moves to the marked passage while the drawer still rises.
              // The motion sets the text's scroll position itself on the way, so the focus must
              // not scroll too. Without a text or a marked passage the drawer just expands.
              void motion.expand();
              motion.text
                ?.querySelector<HTMLElement>('[data-marked]')
                ?.focus({ preventScroll: true });
            }}
          >
            {text('readerFullText')} <ForwardChevron />
          </Pressable>
          <Pressable
            className={styles.link}
            aria-label={text('closeAction')}
            testId="classics-drawer-close-resting"
            onTap={close}
          >
            <Icon name="close" size={16} />
          </Pressable>
        </div>
      </div>
      <div ref={open} className={styles.open}>
        <Pressable
          className={styles.link}
          style={link}
          testId="classics-drawer-close"
          onTap={close}
        >
          <BackChevron /> {text('closeAction')}
        </Pressable>
        {backToSign && (
          <Pressable
            className={styles.toSign}
            style={link}
            testId="classics-drawer-back-to-sign"
            onTap={() => {
              // Set before the layer is told to close, so it is in place however soon the drawer
              // is gone. The motion calls it after the layer's gone().
              motion.afterClosing = backToSign;
              layer?.close();
            }}
          >
            {text('readerSeeLineOnCard')}
            {nbsp}
            <ForwardChevron />
          </Pressable>
        )}
      </div>
    </div>
  );
}
