/*
 * Lists the signs with questions as tappable lines, under a count of all the questions. The page
 * picks the entries and leaves the heading, the empty notice and the gradual growth of the list to
 * CollectionPage, which hands back the entries to draw. Each line opens its sign at the questions.
 */
import { memo } from 'react';
import { joinTexts } from '#l10n/join-texts.ts';
import { useText } from '#l10n/use-text.tsx';
import { useReadings } from '#services/use-readings.ts';
import { signListTitle } from '#signs/words/sign-texts.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import type { ItemSize } from '#ui/layout/use-growing-list.tsx';
import { Facts } from '#ui/text/facts.tsx';
import { type MeAskEntry, questionsIn, useMeAskEntries } from '../activity/asks.ts';
import { openSignFromMe } from '../open-sign.ts';
import { CollectionPage } from './collection-page.tsx';
import styles from './collections.module.css';
import { signMomentLine } from './sign-moment-line.ts';

/**
 * Stands outside the component, so each render hands over the same object.
 */
const askSize: ItemSize = { atOnce: 16, pixelsEach: 84 };

/** Every sign that was asked about, with the first question. */
export default function Asks() {
  // The count above the list adds up questions, not lines: two signs with 3 and 1 questions give
  // 4.
  const entries = useMeAskEntries(useReadings().shelfSignsWithoutExamples);
  return (
    <CollectionPage
      title="questionsTitle"
      empty="questionsEmptyNotice"
      entries={entries}
      countText={(text, asked) => text('questionsCount', { questionCount: questionsIn(asked) })}
      size={askSize}
    >
      {(asked) => (
        <div className={styles.notes}>
          {asked.map((entry) => (
            <AskLine key={entry.sign.id} {...entry} />
          ))}
        </div>
      )}
    </CollectionPage>
  );
}

/**
 * The entry is spread into props, so memo compares its fields one by one. Entries collected anew
 * don't redraw a line as long as the fields hold the same values, which matters when the list
 * grows or a single sign gets another question. A line without a first question shows the title of
 * the sign instead.
 */
const AskLine = memo(function AskLine({ sign, firstQuestion, questionCount }: MeAskEntry) {
  const text = useText();
  const type = useType();
  // No-break spaces keep the number and its word together when the line of facts wraps.
  const count = text('questionsCount', { questionCount }).replaceAll(' ', '\u00a0');
  return (
    <Pressable
      className={styles.note}
      press={{ scale: 0.99 }}
      testId={`me-asks-line-${sign.id}`}
      onTap={() => openSignFromMe(sign, { asks: {} })}
    >
      <span className={styles.question} style={type.plain(16.5, { height: 1.7, em: 0.06 })}>
        {firstQuestion ?? signListTitle(text, sign)}
      </span>
      <span className={styles.moment} style={type.plain(11.5, { height: 1.5, em: 0.06 })}>
        <Facts>{joinTexts(text, [signMomentLine(text, sign), count])}</Facts>
      </span>
    </Pressable>
  );
});
