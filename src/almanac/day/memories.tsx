/*
 * Draws one row for each sign that memoriesOf finds for the shown day, with one button that opens
 * the sign and another that hides its date. The hidden dates live in settings, not in component
 * state: each render reads them from there, and hiding writes to the same place before the list is
 * drawn again. Every row is also handed the whole list, because the viewer it opens takes all the
 * listed signs along with the tapped one.
 */
import { useState } from 'react';
import type { GregorianDate } from '#calendar/gregorian.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { longDate } from '#l10n/names/date-words.ts';
import { useText } from '#l10n/use-text.tsx';
import { keepChange } from '#services/keep-change.ts';
import { openSignViewer } from '#services/sign-viewer.ts';
import { useServices } from '#services/use-services.ts';
import { hexagramCharacterOrTitle } from '#signs/tables/hexagram-meanings.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { ForwardChevron } from '#ui/text/chevrons.tsx';
import { useDay } from './day-context.ts';
import { hiddenMemoryDates, hideMemoryDate, type Memory, memoriesOf } from './day-signs.ts';
import styles from './keepsakes.module.css';
import { DaySection } from './section.tsx';
import { useSignDays } from './use-sign-days.ts';

/** What people kept on the same date in earlier years, unless they want it forgotten. */
export function Memories() {
  const { date, almanac } = useDay();
  const { settings } = useServices();
  const text = useText();
  const signs = useSignDays(almanac);
  // The count is never read. Raising it forces a render, and that render calls hiddenMemoryDates
  // again, which is how a newly hidden date leaves the list.
  const [, redraw] = useState(0);
  const memories = memoriesOf(signs, date, hiddenMemoryDates(settings));
  // Hooks have to stay above this return, since React needs them to run in the same order whether
  // or not there are memories.
  if (memories.length === 0) return null;
  // What gets hidden is the date of the memory, year included, and not the id of its sign. If
  // keepChange does not report success, nothing is redrawn and the row stays.
  const hide = async (past: GregorianDate) => {
    if (await keepChange(hideMemoryDate(settings, past))) redraw((count) => count + 1);
  };
  return (
    <DaySection title={text('dayOnThisDayTitle')} testId="day-memories">
      {memories.map((memory) => (
        <MemoryRow
          key={memory.sign.id}
          memory={memory}
          memories={memories}
          onHide={() => void hide(memory.date)}
        />
      ))}
    </DaySection>
  );
}

interface MemoryRowProps {
  readonly memory: Memory;
  readonly memories: readonly Memory[];
  readonly onHide: () => void;
}

function MemoryRow({ memory: { sign, date }, memories, onHide }: MemoryRowProps) {
  const text = useText();
  const type = useType();
  const { primary } = sign.reading;
  const label = joinTexts(text, [longDate(text, date), hexagramCharacterOrTitle(text, primary)]);
  // Same order as the rows on the page, so the list in the viewer follows what was tapped.
  const signs = memories.map((each) => each.sign);
  return (
    <div className={styles.memory}>
      <Pressable
        className={styles.recalled}
        style={type.plain(12.5, { height: 1.6 })}
        testId={`day-memory-${sign.id}`}
        onTap={() => void openSignViewer(sign, { signs, source: 'me', face: 'front' })}
      >
        {label} <ForwardChevron />
      </Pressable>
      <Pressable
        className={styles.hide}
        style={type.plain(11.5, { height: 1.6 })}
        aria-label={joinTexts(text, [text('dayHideThisDay'), label])}
        testId={`day-hide-${sign.id}`}
        onTap={onHide}
      >
        {text('dayHideThisDay')}
      </Pressable>
    </div>
  );
}
