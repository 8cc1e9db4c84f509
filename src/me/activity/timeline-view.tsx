/*
 * Draws the activity month by month, each month with a header and either a photo grid or a list of
 * rows. Long timelines are built gradually: the rows of all months are counted together, and only
 * the built part of them is rendered. A row turns its entry into lines of text or a photo strip,
 * adds a caption with day, hour and sign, and opens that sign on tap. How a kind is worded comes
 * partly from activityKinds and partly from the helpers here.
 */
import { memo, type ReactNode } from 'react';
import { beginningOf } from '#base/beginning-of.ts';
import { contentLanguageOf } from '#l10n/content-language.ts';
import { joinSpokenParts } from '#l10n/join-spoken-parts.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { convertHanScript } from '#l10n/names/han-script.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { doubleHourOfBranch, languageOfText } from '#l10n/words/calendar-names.ts';
import { lunarDayWord, lunarMonthWord } from '#l10n/words/lunar-dates.ts';
import { useServices } from '#services/use-services.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { localizedPromptText } from '#signs/words/localized-prompt-text.ts';
import { signListTitle } from '#signs/words/sign-texts.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { type ItemSize, useGrowingList } from '#ui/layout/use-growing-list.tsx';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { Facts } from '#ui/text/facts.tsx';
import { isCjkLanguage } from '#ui/text/font-fallback.ts';
import { useValue } from '#ui/use-value.ts';
import { openSignFromMe } from '../open-sign.ts';
import styles from './activity.module.css';
import { activityKindNames, activityKinds } from './kinds.ts';
import { MePhotoGrid, MePhotoStrip, photoSize } from './photo-strip.tsx';
import type { MeMonthGroup, MeTimelineKind, MeTimelineRow } from './timeline.ts';

interface MeTimelineProps {
  readonly months: readonly MeMonthGroup[];
  readonly showHeading?: boolean;
  /** The whole activity, with room for more photos. */
  readonly fullPage?: boolean;
  readonly filter?: MeTimelineKind | undefined;
}

/** What the user did, by lunar month. */
export function MeTimeline({ months, showHeading, fullPage = false, filter }: MeTimelineProps) {
  const text = useText();
  const type = useType();
  // One count over all months, because growth is measured in rows: months of 5 and 6 rows make 11,
  // and with 8 built the second month shows its first 3.
  const rowCount = months.reduce((sum, { rows }) => sum + rows.length, 0);
  // A photo filter away from the full page still gives rows with strips.
  const isGrid = fullPage && filter === 'photo';
  // The two layouts differ in height per row, so each has its own estimate.
  const size = isGrid ? photoSize : rowSize;
  const { built, unbuilt } = useGrowingList(rowCount, { ...size, list: filter });
  return (
    <section className={styles.timeline}>
      {showHeading && (
        <h2
          className={styles.recent}
          style={type.display(17, { height: 1.3, em: 0.1 })}
          data-testid="me-recent"
        >
          {text('recentHeading')}
        </h2>
      )}
      {beginningOf(months, rowsOf, built).map(({ group: month, items: rows }, place) => (
        <section key={month.key} data-testid={`me-month-${place}`}>
          <MonthHeader month={month} filter={filter} />
          {isGrid ? (
            <MePhotoGrid photos={rows.flatMap((row) => photosOf(row))} />
          ) : (
            <div className={styles.rows}>
              {rows.map((row) => (
                <TimelineRow key={keyOf(row)} row={row} isWide={fullPage} />
              ))}
            </div>
          )}
        </section>
      ))}
      {unbuilt}
    </section>
  );
}

/**
 * Declared below the component that uses it, which works because it is read only at render, after
 * the module has loaded.
 */
const rowSize: ItemSize = { atOnce: 8, pixelsEach: 125 };

const rowsOf = ({ rows }: MeMonthGroup) => rows;

/**
 * Other kinds give an empty list, so flatMap drops them and the grid receives photos only.
 */
const photosOf = (row: MeTimelineRow) => (row.kind === 'photo' ? row.photoEntries : []);

/**
 * The kind is part of the key because one sign can have rows of several kinds. Photo rows add the
 * time of their last entry; as photos come latest first, that is the oldest one, so the key holds
 * when a newer photo joins the row.
 */
const keyOf = (row: MeTimelineRow): string =>
  `${row.kind} ${row.sign.id} ${row.kind === 'photo' ? row.photoEntries.at(-1)?.timeMs : ''}`;

function MonthHeader({ month, filter }: Pick<MeTimelineProps, 'filter'> & { month: MeMonthGroup }) {
  const text = useText();
  const type = useType();
  // Kinds with a count of 0 are left out, and under a filter at most one mark remains. The numbers
  // are those of the whole month, even while only some of its rows are built.
  const marks = activityKindNames
    .filter((kind) => month.counts[kind] > 0 && (!filter || filter === kind))
    .map((kind) => activityKinds[kind].monthMark(text, month.counts[kind]));
  return (
    <header className={styles.monthHeader}>
      <h3 className={styles.monthName} style={type.display(15, { height: 1.4, em: 0.1 })}>
        {lunarMonthWord(text, month.lunarDate)}
      </h3>
      <span className={styles.monthMarks} style={type.plain(11.5, { height: 1.4, em: 0.06 })}>
        <Facts>{joinTexts(text, marks)}</Facts>
      </span>
    </header>
  );
}

/** 廿八 · 辰时 · 乾之姤 */
function rowCaption(text: Text, sign: SignResult): string {
  // Names only the day and the hour, since the lunar month already stands in the header above.
  return text('meDoubleHourLine', {
    part1: lunarDayWord(text, sign.calendar.lunarDate),
    hour: doubleHourOfBranch(text, sign.calendar.pillars.hourBranch),
    part3: signListTitle(text, sign),
  });
}

/**
 * Of 5 sealed actions in a row the first 3 become lines, and the spoken label is joined from the
 * same 3.
 */
const shownSeals = 3;

interface TimelineRowProps {
  readonly row: MeTimelineRow;
  readonly isWide: boolean;
}

const TimelineRow = memo(function TimelineRow({ row, isWide }: TimelineRowProps) {
  const { sign } = row;
  const text = useText();
  const type = useType();
  // Called for every kind of row, since hooks must run in the same order on each render; only the
  // function it returns is reserved for seals.
  const sealed = useSealedTexts();
  const caption = rowCaption(text, sign);
  // A photo row gets no lines, so its strip stands alone and the spoken summary falls back to the
  // title for photos.
  const lines = row.kind === 'seal' ? sealed(row) : writtenLines(text, row);
  // Only the spoken label uses this; on screen each line has its own element. Two seals A and B
  // are joined as A、B in Chinese and as A; B in English.
  const joiner = isCjkLanguage(languageOfText(text)) ? '、' : '; ';
  const summary = row.kind === 'photo' ? text('photosTitle') : lines.join(joiner);
  return (
    <Pressable
      className={styles.row}
      press={{ scale: 0.99 }}
      aria-label={joinSpokenParts(text, [summary, caption])}
      testId={`me-row-${row.kind}`}
      onTap={() => openSignFromMe(sign, row.kind === 'ask' ? { asks: {} } : {})}
    >
      {row.kind === 'photo' && <MePhotoStrip photos={row.photoEntries} isWide={isWide} />}
      {lines.map((line, place) => (
        <RowLine
          key={line}
          marker={place === 0 && <RowMarker kind={row.kind} />}
          aside={
            row.kind === 'ask' &&
            text('questionsCount', { questionCount: row.askEntry.questionCount })
          }
        >
          {line}
        </RowLine>
      ))}
      <span
        className={styles.caption}
        data-indented={row.kind !== 'photo' || undefined}
        style={type.plain(11.5, { height: 1.5, em: 0.08 })}
      >
        {caption}
      </span>
    </Pressable>
  );
});

/** Notes as they are, and of a conversation its first question. */
function writtenLines(text: Text, row: MeTimelineRow): readonly string[] {
  if (row.kind === 'note') return [row.noteEntry.text];
  // A conversation without a known first question shows the title of its sign, so the row is never
  // left without a line. The empty list is for photos, since seals do not come here.
  return row.kind === 'ask' ? [row.askEntry.firstQuestion ?? signListTitle(text, row.sign)] : [];
}

/**
 * Only questions put a character into the markup, converted to the script of the content language.
 * The other kinds leave the span empty and give the stylesheet just data-marks.
 */
function RowMarker({ kind }: { readonly kind: MeTimelineKind }) {
  const { language } = useType();
  return (
    <span data-marks={kind}>
      {kind === 'ask' && convertHanScript(contentLanguageOf(language), '问')}
    </span>
  );
}

function useSealedTexts() {
  const { readings } = useServices();
  // The language and the library both reach the text through the returned function, so a library
  // that arrives later renders the row again with its translations.
  const { language } = useType();
  // Their translations come a little after another language.
  const { library } = useValue(readings.repository.libraries);
  // The narrowed type makes callers check the kind first, as sealedActions belongs to seal rows
  // alone.
  return ({ sealedActions }: Extract<MeTimelineRow, { kind: 'seal' }>): readonly string[] =>
    sealedActions
      .slice(0, shownSeals)
      .map(({ action, sign }) => localizedPromptText(language, action, sign, library));
}

interface RowLineProps {
  /**
   * False on every line after the first; its span is rendered all the same, so each line keeps a
   * place for the marker.
   */
  readonly marker: ReactNode;
  /**
   * False for all rows but questions, and then no element is rendered for it.
   */
  readonly aside: ReactNode;
  readonly children: string;
}

function RowLine({ marker, aside, children }: RowLineProps) {
  const type = useType();
  // The line limit grows with the user's text size and is rounded up, as a clamp takes whole
  // lines: a scale of 1 gives 2 lines, 1.3 gives 2.6 and so 3.
  const { textScale } = useWindowData();
  return (
    <span className={styles.line} style={type.plain(15, { height: 1.7, em: 0.06 })}>
      <span className={styles.marker}>{marker}</span>
      <span className={styles.lineText} style={{ WebkitLineClamp: Math.ceil(2 * textScale) }}>
        {children}
      </span>
      {aside && (
        <span className={styles.aside} style={type.plain(11.5, { height: 1.5 })}>
          {aside}
        </span>
      )}
    </span>
  );
}
