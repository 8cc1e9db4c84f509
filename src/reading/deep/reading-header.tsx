/*
 * Builds the head of a reading: a line of facts, the question if there was one, the hexagram names
 * and a short note. The names open their atlas pages, and a line of translated titles follows when
 * the language has any. The note is chosen by language, by the number of moving lines and by
 * whether the pack of notes has loaded, with the hexagram's advice as the last resort.
 */
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { contentLanguageOf } from '#l10n/content-language.ts';
import { directionOf } from '#l10n/locales.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { languageOfText } from '#l10n/words/calendar-names.ts';
import { useServices } from '#services/use-services.ts';
import type { SignReading } from '#signs/engine/casting-methods.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import {
  hexagramCharacterOrTitle,
  localizedHexagramDisplayName,
  localizedHexagramGloss,
} from '#signs/tables/hexagram-meanings.ts';
import { type HexagramEntry, localizedHexagramName } from '#signs/tables/hexagrams.ts';
import { entryPromptText } from '#signs/words/entry-prompt-text.ts';
import { useType } from '#ui/controls/use-type.ts';
import { useTabBarMetrics } from '#ui/layout/use-device-layout.tsx';
import { Facts } from '#ui/text/facts.tsx';
import { useValue } from '#ui/use-value.ts';
import { PaperLayer } from '../paper/paper-layer.tsx';
import { AtlasOpener } from './atlas-opener.tsx';
import styles from './reading-header.module.css';
import { readingMetaLine } from './reading-meta-line.ts';

/** What a sign is: when it was cast, what was asked, its hexagrams and a word on them. */
export function ReadingHeader({ sign }: { readonly sign: SignResult }) {
  const text = useText();
  const type = useType();
  const note = useReadingNote(sign.reading);
  // Without a question the whole paragraph is left out, label included.
  const question = entryPromptText(sign);
  return (
    <PaperLayer kind="block">
      <header>
        <p className={styles.meta} style={type.plain(11.5, { em: 0.14, height: 1.4 })}>
          <Facts>{readingMetaLine(text, sign)}</Facts>
        </p>
        {question && (
          <p className={styles.question} data-testid="deep-question">
            <span className={styles.questionLabel} style={type.serif(13, { height: 1.6 })}>
              {text('cardQuestionLabel')}
            </span>{' '}
            <span
              className={styles.asked}
              dir="auto"
              style={type.serif(17, { height: 1.6, em: 0.04 })}
            >
              {question}
            </span>
          </p>
        )}
        <HexagramNames reading={sign.reading} />
        <p
          className={styles.note}
          style={type.display(18, { height: 1.4, em: 0.2 })}
          data-testid="deep-note"
        >
          {note}
        </p>
      </header>
    </PaperLayer>
  );
}

/**
 * The text scale up to which the hexagram names grow along with the rest.
 */
const largestTextScale = 1.3;

function HexagramNames({ reading }: { readonly reading: SignReading }) {
  const text = useText();
  const type = useType();
  const { scale } = useTabBarMetrics();
  const { primary, changed } = reading;
  // The names follow the content language derived from the type's language, while the spoken label
  // of each link comes from the interface texts.
  const content = contentLanguageOf(type.language);
  // Names are large already, and grow no further than this.
  const size = scale <= largestTextScale ? 30 : (30 * largestTextScale) / scale;
  // Up to a scale of 1.3 the size stays 30. At a scale of 2 it is 30 × 1.3 / 2 = 19.5, which
  // scaled by 2 gives 39, the same as 30 at 1.3.
  const nameStyle = type.serif(size, { weight: 700, height: 1.2, em: 0.16 });
  const nameOf = (hexagram: HexagramEntry) => {
    const name = localizedHexagramName(content, hexagram);
    const { number } = hexagram;
    return (
      <AtlasOpener
        route="atlasHexagram"
        args={{ number }}
        label={text('cardOpenHexagram', { hexagram: hexagramCharacterOrTitle(text, hexagram) })}
        style={nameStyle}
        testId={`deep-hexagram-${number}`}
      >
        <ChineseNames>{name}</ChineseNames>
      </AtlasOpener>
    );
  };
  // A missing changed hexagram or a missing title becomes an empty list, which flatMap drops, so
  // the arrow stands only between two titles. With none the result is an empty string and the
  // paragraph is not rendered. In a right-to-left locale the arrow is turned, so that it still
  // points from the first title to the second.
  const titles = [primary, changed]
    .flatMap((each) => (each ? localizedHexagramDisplayName(text, each) : undefined) ?? [])
    .join(directionOf(text.localeName) === 'rtl' ? '  ←  ' : '  →  ');
  return (
    <>
      <p className={styles.names}>
        {nameOf(primary)}
        {changed && (
          <>
            <span className={styles.joiner} style={type.serif(size / 2, { height: 1 })}>
              {text('relatingConnector')}
            </span>
            {nameOf(changed)}
          </>
        )}
      </p>
      {titles && (
        <p
          className={styles.glosses}
          style={type.display(13, { height: 1.5 })}
          data-testid="deep-read-gloss"
        >
          {titles}
        </p>
      )}
    </>
  );
}

/** Chinese readers have a word for each single line; the others the hexagram's line of advice. */
function useReadingNote({ primary, movingLines }: SignReading): string {
  const text: Text = useText();
  // Read as a live value, so the note changes from the advice to the pack's words once the pack
  // arrives.
  const notes = useValue(useServices().packs.notes.current);
  const advice = localizedHexagramGloss(text, primary);
  if (languageOfText(text) !== 'zhHans' || !notes) return advice;
  const [line] = movingLines;
  const ofLine = movingLines.length === 1 ? notes.lines.get(primary.number)?.[line! - 1] : '';
  // The empty string has to fall through as well as undefined, hence || and not ??: first the
  // line's note, then the hexagram's theme, then the advice.
  return ofLine || notes.themes.get(primary.number) || advice;
}
