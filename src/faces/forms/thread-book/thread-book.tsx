/*
 * Shows an open book with the double-hour on one page and its passage on the other. Each frame
 * yields a passage, and a change of passage lets the former spread turn away as a leaf over the
 * new one. Inside a spread the reading box is measured first, then the words are fitted to it and
 * handed on as columns. The spoken form is put together from the same frame without any of this
 * layout.
 */
import { useMemo } from 'react';
import { branches } from '#calendar/sexagenary.ts';
import { joinSpokenParts } from '#l10n/join-spoken-parts.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { languageOfText } from '#l10n/words/calendar-names.ts';
import type { DeskFrame } from '#services/desk-frame.ts';
import { useServices } from '#services/use-services.ts';
import { useType } from '#ui/controls/use-type.ts';
import { useSize } from '#ui/layout/use-size.ts';
import type { DeskForm, FaceProps } from '../../desk/desk-form.ts';
import { clockTextOf, doubleHourRangeLabel, doubleHourTextOf } from '../../desk/face-texts.ts';
import { ShrunkText } from '../../desk/shrunk-text.tsx';
import { useLeaving, useMayMove } from '../../desk/use-leaving.ts';
import { ColumnLeaves } from './column-leaves.tsx';
import { fitPassage } from './fit-passage.ts';
import { type BookPassage, passageFor } from './passage-of-hour.ts';
import styles from './thread-book.module.css';

/**
 * Decides both whether the book's own title is used and whether the note on the source text is
 * left out.
 */
const readsChinese = (text: Text): boolean => ['zhHans', 'zhHant'].includes(languageOfText(text));

/** The old text itself in Traditional characters, but for readers of Simplified ones. */
const scriptFor = (text: Text) => (languageOfText(text) === 'zhHans' ? 'zh-Hans' : 'zh-Hant');

/**
 * Passages carry titles in the two Chinese scripts only; other languages build theirs from the
 * hexagram, or from month and section.
 */
function titleOf(text: Text, passage: BookPassage): string {
  if (readsChinese(text)) return passage.title[scriptFor(text)];
  return passage.kind === 'image'
    ? text('classicIChingHexagramImage', { hexagram: passage.hexagram })
    : text('classicRitesMonthSection', { month: passage.month, section: passage.section });
}

/**
 * Made from the words themselves, so a new frame with the same passage gives the same key.
 */
const keyOf = ({ title, body }: BookPassage): string => title['zh-Hans'] + body['zh-Hans'];

function ThreadBookFace({ frame }: FaceProps) {
  const { classics } = useServices();
  const passage = useMemo(() => passageFor(frame, classics), [frame, classics]);
  const mayMove = useMayMove(frame);
  // Frame and passage travel together, so the leaving leaf still shows the hour that belongs to
  // its old words.
  const spread = { frame, passage };
  // The old spread stays mounted until its animation ends and onGone is called.
  const { leaving, onGone } = useLeaving(spread, keyOf(passage), () => mayMove);
  return (
    <div className={styles.face} data-testid={`thread-book-${frame.isStill ? 'static' : 'live'}`}>
      <Spread {...spread} />
      {leaving && mayMove && (
        <div className={styles.leaf} data-testid="thread-book-turning-leaf" onAnimationEnd={onGone}>
          <Spread {...leaving} />
        </div>
      )}
    </div>
  );
}

interface SpreadProps {
  readonly frame: DeskFrame;
  readonly passage: BookPassage;
}

/** Both pages of the open book: the double-hour, and what is to be read in it. */
function Spread({ frame, passage }: SpreadProps) {
  const text = useText();
  const type = useType();
  // The fontSize comes after the spread and so wins over one from type.serif: these lines keep
  // exactly the size asked for.
  const fixed = (size: number) => ({ ...type.serif(size), fontSize: size });
  return (
    <div className={styles.spread} data-testid="thread-book-spread">
      <ShrunkText className={styles.hour}>
        <p className={styles.branch} style={type.serif(60, { height: 1.1 })}>
          {branches[frame.moment.pillars.hourBranch]}
        </p>
        <p className={styles.name} style={type.serif(20)}>
          {doubleHourTextOf(text, frame)}
        </p>
        <p className={styles.range} style={type.plain(12)}>
          {doubleHourRangeLabel(text, frame)}
        </p>
      </ShrunkText>
      <div className={styles.fold} />
      <div className={styles.reading}>
        <p className={styles.title} style={fixed(12)}>
          {titleOf(text, passage)}
        </p>
        {!readsChinese(text) && (
          <p className={styles.note} style={fixed(10)}>
            {text('classicChineseSourceText')}
          </p>
        )}
        <Passage key={keyOf(passage)} words={passage.body[scriptFor(text)]} />
      </div>
    </div>
  );
}

/**
 * Spread keys this by passage, so new words mount it afresh and start at the first leaf, not where
 * the reader had scrolled to.
 */
function Passage({ words }: { readonly words: string }) {
  const [ref, room] = useSize<HTMLDivElement>();
  // There is no room before the first measurement, so the box is rendered empty at first and the
  // fitting waits. It is kept until words or room change, as it may try many letter sizes.
  const columns = useMemo(() => room && fitPassage(words, room), [words, room]);
  return (
    <div ref={ref} className={styles.passage} data-testid="thread-book-vertical">
      {room && columns && <ColumnLeaves columns={columns} words={words} room={room} />}
    </div>
  );
}

export const threadBook: DeskForm = {
  Face: ThreadBookFace,
  speak(text, frame) {
    // No library is handed over, so the body is the sign's own image or the bundled words.
    const passage = passageFor(frame);
    return joinSpokenParts(text, [
      clockTextOf(text, frame),
      doubleHourTextOf(text, frame),
      titleOf(text, passage),
      passage.body[scriptFor(text)],
    ]);
  },
};
