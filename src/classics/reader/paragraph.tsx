/*
 * Draws one passage with its translation and gloss, as far as the mode asks for them and the texts
 * have them. `spokenIn` picks the language of each, and a credit after the words names their
 * source. A hold and the Enter key both end in `openMenu`, which measures the passage and opens
 * the menu over it.
 */
import { useEffect, useRef } from 'react';
import type { ClassicParagraph } from '#backend/classics/classics-texts.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import { keyStop } from '#ui/controls/key-walk.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { trackHold } from '#ui/gestures/track-hold.ts';
import { OldText } from './old-text.tsx';
import { openParagraphMenu } from './paragraph-menu.tsx';
import styles from './reader.module.css';
import { otherLanguageName, type ReadingMode, type SpokenText, spokenIn } from './reading-modes.ts';

interface ParagraphProps {
  readonly paragraph: ClassicParagraph;
  readonly mode: ReadingMode;
  /** In which the old text is set: "zh-Hans" or another language, whose readers get Traditional. */
  readonly languageTag: string;
  /**
   * Asked for in translation and gloss alike. Where a text lacks "fr", `spokenIn` gives English,
   * marked as such; where it lacks a "zh" tag, it gives nothing.
   */
  readonly translationLanguage: string;
  /** People came for it. */
  readonly isMarked: boolean;
  /** The one that the Tab key reaches. */
  readonly isStop: boolean;
}

/** A passage of the old text with what is said about it. Held, or by Enter, it can be copied. */
export function Paragraph(props: ParagraphProps) {
  const { paragraph, mode, languageTag, translationLanguage, isMarked, isStop } = props;
  const type = useType();
  const text = useText();
  const { sound } = useServices();
  const element = useRef<HTMLDivElement>(null);
  // False when the mode rules it out, undefined when there are no words; both draw nothing.
  const translation = mode !== 'original' && spokenIn(paragraph.translation, translationLanguage);
  const gloss = mode === 'all' && spokenIn(paragraph.gloss, translationLanguage);

  // The language is named when it differs from that of the page: a reader of "de" who gets English
  // words sees which language they are in, while a reader of "en" doesn't.
  const creditOf = ({ language }: SpokenText, author: string) =>
    joinTexts(text, [author, otherLanguageName(language, languageTag)]);

  // Measured at the moment of opening, since the rectangle is relative to the window and scrolling
  // changes it.
  const openMenu = () => {
    const place = element.current!.getBoundingClientRect();
    void openParagraphMenu({ paragraph, languageTag, place });
  };
  // `trackHold` is set up again only when `sound` changes, so its callback would otherwise keep
  // the `openMenu` of an earlier render, with that render's paragraph and language. The ref,
  // renewed on each render, leads it to the present one.
  const latest = useRef(openMenu);
  latest.current = openMenu;
  // What `trackHold` returns is handed to React as the effect's cleanup, so the braceless arrow
  // function matters.
  useEffect(
    () =>
      trackHold(element.current!, {
        onHold: () => {
          sound.selectionHaptic();
          latest.current();
          return false;
        },
        onMove: () => {},
        onEnd: () => {},
      }),
    [sound],
  );

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: keys stand for a long press
    <div
      ref={element}
      className={styles.paragraph}
      data-anchor={paragraph.anchor}
      data-marked={isMarked || undefined}
      data-machine={paragraph.isMachinePunctuated || undefined}
      {...keyStop(isStop)}
      onKeyDown={(event) => {
        if (event.key !== 'Enter') return;
        // Or the same key would choose the first thing offered.
        event.preventDefault();
        // Called directly, as this handler is made anew with each render.
        openMenu();
      }}
    >
      <OldText {...{ paragraph, languageTag }} isRuled />
      {translation && (
        <p
          className={styles.translation}
          lang={translation.language}
          dir="auto"
          style={type.plain(13, { height: 1.7 })}
        >
          {translation.words}{' '}
          <span className={styles.credit} style={type.plain(10.5)}>
            {creditOf(
              translation,
              paragraph.translators.get(translation.language) ?? text('readerAppTranslationLabel'),
            )}
          </span>
        </p>
      )}
      {gloss && (
        <p
          className={styles.gloss}
          lang={gloss.language}
          dir="auto"
          style={type.plain(13, { height: 1.7 })}
        >
          {gloss.words}{' '}
          <span className={styles.credit} style={type.plain(10.5)}>
            {creditOf(gloss, text('readerAppGuideLabel'))}
          </span>
        </p>
      )}
    </div>
  );
}
