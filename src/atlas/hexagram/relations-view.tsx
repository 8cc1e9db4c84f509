/*
 * Shows the relatives of one hexagram: three cards around the hexagram itself, and below them a
 * list of what it becomes when a single line changes. The relatives are worked out from the number
 * on each render, and a tap on one gives a haptic and hands its number to the caller. One
 * AnimatedValue, started when the block scrolls into view, is shared by the three cards, so their
 * glyphs grow in step. A relative equal to the hexagram itself is shown but can't be tapped.
 */
import { useEffect, useRef, useState } from 'react';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { contentLanguageOf } from '#l10n/content-language.ts';
import { joinSpokenParts } from '#l10n/join-spoken-parts.ts';
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import { hexagramLines } from '#signs/tables/hexagram-lines.ts';
import { hexagramCharacterOrTitle } from '#signs/tables/hexagram-meanings.ts';
import {
  type HexagramEntry,
  hexagramByNumber,
  localizedHexagramName,
} from '#signs/tables/hexagrams.ts';
import { linePlaceName } from '#signs/words/line-title.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { HexagramLinesGlyph } from '#ui/icons/hexagram-lines-glyph.tsx';
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { linear } from '#ui/motion/curves.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { useListenable } from '#ui/use-value.ts';
import { HexagramArtThumb } from '../figures/figures.tsx';
import { hexagramRelationsOf } from './relations.ts';
import styles from './relations-view.module.css';
import { grownLines, linesLengthMs } from './split-pose.ts';

interface HexagramRelationsViewProps {
  readonly number: number;
  readonly onOpen: (number: number) => void;
}

/** The lines are drawn once, when the relatives come into view. */
function useDrawnLines() {
  const ref = useRef<HTMLDivElement>(null);
  // The initializer function makes one value for the life of the component, so renders in between
  // don't reset the drawing.
  const [value] = useState(() => new AnimatedValue());
  useEffect(() => {
    // The bottom margin of -80px shrinks the observed area, so the drawing waits until the block
    // has risen 80 pixels above the lower edge of the viewport.
    const observer = new IntersectionObserver(
      ([entry]) => {
        // An observer also reports when it starts observing, often before the block is in view, so
        // such reports are passed over and the observer stays connected.
        if (!entry?.isIntersecting) return;
        observer.disconnect();
        // With reduced motion the value still goes to its end, in no time, because the glyphs
        // would otherwise stay without their lines.
        const durationMs = prefersReducedMotion() ? 0 : linesLengthMs;
        // Target and duration are the same number and the curve is linear, so the value reads as
        // milliseconds elapsed, which is what grownLines expects.
        void value.animateTo(linesLengthMs, { durationMs, curve: linear });
      },
      { rootMargin: '0px 0px -80px' },
    );
    observer.observe(ref.current!);
    // Leaving the page before the block was seen must end the observer, and leaving during the
    // drawing must end the animation.
    return () => {
      observer.disconnect();
      value.stop();
    };
  }, [value]);
  return [ref, value] as const;
}

/** What a hexagram becomes when it is turned over, swapped, opened, or changed in one line. */
export function HexagramRelationsView({ number, onOpen }: HexagramRelationsViewProps) {
  const text = useText();
  const type = useType();
  const { sound } = useServices();
  const open = (other: number) => {
    sound.selectionHaptic();
    onOpen(other);
  };
  // The ref has to sit on the outer element below, since the effect observes it without checking
  // for null.
  const [ref, drawn] = useDrawnLines();
  const { reversed, opposite, nuclear, oneLineChanges } = hexagramRelationsOf(number);
  // Relatives are compared with this entry by identity, which relies on both lookups giving the
  // same object for the same hexagram.
  const own = hexagramByNumber(number);
  const nameOf = useHexagramName();
  // A plain function that returns an element, not a component: defined inside the render, a
  // component would be a new type each time and its cards would be mounted afresh.
  const card = (
    kind: 'reversed' | 'opposite' | 'nuclear',
    label: string,
    hexagram: HexagramEntry,
    note: string,
  ) => (
    <RelationCard
      {...{ kind, label, hexagram, note, drawn }}
      isOwn={hexagram === own}
      onOpen={open}
    />
  );
  // A hexagram that reads the same from both ends, such as number 1 with its six solid lines, gets
  // a note saying so in place of the usual one.
  const turned = hexagramSelfNote(reversed === own);
  return (
    <div ref={ref} className={styles.relations}>
      <div className={styles.cluster}>
        <div className={styles.above}>
          {card('reversed', text('invertedHexagram'), reversed, text(turned))}
        </div>
        {card('opposite', text('oppositeHexagram'), opposite, text('hexagramYinYangSwapped'))}
        <div className={styles.self}>
          <span className={styles.thumb}>
            <HexagramArtThumb number={number} width={64} />
          </span>
          <HexagramLinesGlyph
            lines={hexagramLines(number)}
            width={30}
            height={24}
            thickness={2.4}
            growsWithText
          />
          <span style={type.serif(18, { em: 0.12 })}>
            <ChineseNames>{nameOf(own)}</ChineseNames>
          </span>
        </div>
        {card('nuclear', text('nuclearHexagram'), nuclear, text('hexagramInnerFourLines'))}
      </div>
      <h3 className={styles.heading} style={type.plain(11.5, { em: 0.2 })}>
        {text('hexagramOneLineChanges')}
      </h3>
      <ul className={styles.changes}>
        {oneLineChanges.map((hexagram, place) => (
          <li key={hexagram.number}>
            <Pressable
              className={styles.change}
              press={{ scale: 0.96 }}
              aria-label={joinSpokenParts(text, [
                linePlaceName(text, place + 1),
                hexagramCharacterOrTitle(text, hexagram),
              ])}
              testId={`hex-rel-one-${place}`}
              onTap={() => open(hexagram.number)}
            >
              <span className={styles.line} style={type.plain(10, { height: 1.3 })}>
                <ChineseNames>{linePlaceName(text, place + 1)}</ChineseNames>
              </span>{' '}
              <HexagramLinesGlyph
                lines={hexagramLines(hexagram.number)}
                width={16}
                height={13}
                thickness={1.5}
                marked={[place + 1]}
                markedColor="var(--accent-bright)"
                growsWithText
              />{' '}
              <span style={type.serif(12)}>
                <ChineseNames>{nameOf(hexagram)}</ChineseNames>
              </span>
            </Pressable>
          </li>
        ))}
      </ul>
    </div>
  );
}

/**
 * Returns message keys, not texts; the caller translates them.
 */
const hexagramSelfNote = (isSelf: boolean) =>
  isSelf ? 'hexagramSelfInverting' : 'hexagramTurnedUpsideDown';

/**
 * Wrapped as a hook because the language comes from useType; the function it returns can then be
 * called freely inside loops and callbacks.
 */
function useHexagramName() {
  const { language } = useType();
  return (hexagram: HexagramEntry) => localizedHexagramName(contentLanguageOf(language), hexagram);
}

interface RelationCardProps {
  /**
   * Becomes the end of the test id, as in hex-rel-nuclear.
   */
  readonly kind: string;
  readonly label: string;
  readonly hexagram: HexagramEntry;
  readonly note: string;
  /**
   * The object itself is passed, not its current number, so a card needn't render again while the
   * lines grow.
   */
  readonly drawn: AnimatedValue;
  /** The hexagram is its own relative: there is nowhere to go. */
  readonly isOwn: boolean;
  readonly onOpen: (number: number) => void;
}

/**
 * The same content goes into either a plain box or a button, and both carry the same test id.
 */
function RelationCard({ kind, label, hexagram, note, drawn, isOwn, onOpen }: RelationCardProps) {
  const text = useText();
  const type = useType();
  const nameOf = useHexagramName();
  const content = (
    <>
      <span className={styles.label} style={type.plain(10, { em: 0.2 })}>
        {label}
      </span>{' '}
      <span className={styles.thumb}>
        <HexagramArtThumb number={hexagram.number} width={52} />
      </span>
      <span className={styles.named} style={type.serif(14, { em: 0.08 })}>
        <GrowingGlyph {...{ hexagram, drawn }} />
        <ChineseNames>{nameOf(hexagram)}</ChineseNames>
      </span>{' '}
      <span className={styles.note} style={type.plain(10.5, { height: 1.35 })}>
        {note}
      </span>
    </>
  );
  const testId = `hex-rel-${kind}`;
  // A box without a button role keeps a card that leads nowhere out of the tab order.
  if (isOwn)
    return (
      <div className={styles.card} data-testid={testId}>
        {content}
      </div>
    );
  // The label replaces the content for screen readers, so it has to repeat the relation, the
  // hexagram and the note.
  return (
    <Pressable
      className={styles.card}
      aria-label={joinSpokenParts(text, [label, hexagramCharacterOrTitle(text, hexagram), note])}
      testId={testId}
      onTap={() => onOpen(hexagram.number)}
    >
      {content}
    </Pressable>
  );
}

/**
 * Kept apart from the card so that the listening below renders just this glyph on each frame, not
 * the picture and texts around it.
 */
function GrowingGlyph({ hexagram, drawn }: Pick<RelationCardProps, 'hexagram' | 'drawn'>) {
  // Without this the glyph would stay at the value it had on its last render. At 100 ms the bottom
  // line is 100/240 of its way, the second 64/240, the third 28/240, and the upper three have not
  // begun.
  useListenable(drawn);
  return (
    <HexagramLinesGlyph
      lines={hexagramLines(hexagram.number)}
      width={22}
      height={18}
      thickness={2}
      grown={grownLines(drawn.value)}
      growsWithText
    />
  );
}
