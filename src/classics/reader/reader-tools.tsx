import { appLanguageWithCode } from '#l10n/app-language.ts';
import { nativeLanguageName } from '#l10n/language-traits.ts';
import { LayoutToggle } from './layout-toggle.tsx';
import type { ChapterTextProps } from './lines.tsx';
import { ModeSwitch } from './mode-switch.tsx';
import { SkinStrip } from './skin-strip.tsx';
import type { ChapterReading } from './use-chapter-reading.ts';

/** By its own name, where a translation isn't in the reader's language. */
function otherLanguageOf({ languageTag, translationLanguage }: ChapterTextProps) {
  if (translationLanguage === languageTag) return undefined;
  return nativeLanguageName(appLanguageWithCode(translationLanguage)) ?? translationLanguage;
}

/** How a chapter is shown: with what below the text, in lines or columns, in which skin. */
export function ReaderTools({ reading }: { readonly reading: ChapterReading }) {
  const { shown, modes, setMode, columns, layoutSwitch, scroller } = reading;
  return (
    <>
      {modes.length > 1 && (
        <ModeSwitch
          modes={modes}
          mode={shown.mode}
          onMode={setMode}
          otherLanguage={otherLanguageOf(shown)}
        />
      )}
      {columns.isOffered && (
        <LayoutToggle
          isVertical={columns.isChosen}
          isAvailable={columns.isPossible}
          layoutSwitch={layoutSwitch}
        />
      )}
      <SkinStrip scroller={scroller} />
    </>
  );
}
