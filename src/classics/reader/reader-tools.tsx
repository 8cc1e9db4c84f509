/*
 * Sets out the controls above a chapter, all fed from the one `reading` object. The mode switch
 * appears when there is more than one mode, and the layout toggle when columns are offered; if
 * they are offered but not possible, the toggle is told so instead of vanishing. The skins are
 * there in either case.
 */
import { LayoutToggle } from './layout-toggle.tsx';
import { ModeSwitch } from './mode-switch.tsx';
import { otherLanguageName } from './reading-modes.ts';
import { SkinStrip } from './skin-strip.tsx';
import type { ChapterReading } from './use-chapter-reading.ts';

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
          otherLanguage={otherLanguageName(shown.translationLanguage, shown.languageTag)}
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
