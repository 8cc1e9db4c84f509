/*
 * Draws the document as a tree of two levels, chapters and their rows, and handles its keys. The
 * component keeps only the set of open chapters; the selection comes in as `selectedId` and goes
 * out through `onSelect`. `move` reads the order and nesting of the rows back from the rendered
 * elements, so their roles and data attributes must change together with the key handling.
 */
import { type KeyboardEvent, useEffect, useRef, useState } from 'react';
import type { KbChapter, KbDocument } from '#backend/packs/knowledge-pack.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import { ownKey } from '#ui/controls/own-key.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { TurningChevron } from '#ui/controls/small-buttons.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { Icon } from '#ui/icons/icon.tsx';
import { useIsRightToLeft } from '#ui/layout/use-direction.ts';
import { useLayer } from '#ui/pages/layer-host.tsx';
import styles from './kb-tree.module.css';
import { useKbLanguage } from './kb-ways.ts';
import { splitTitle } from './kb-words.ts';

interface Row {
  readonly id: string;
  readonly label: string;
  /** The group that begins with this row. */
  readonly group?: string | undefined;
}

/**
 * Flattens a chapter into its second level, in the order shown. Glossary groups are no rows
 * themselves: the first term of each carries the title. Group A with x and y, then B with z, gives
 * x with A, y with none and z with B, and a group without terms leaves no trace.
 */
function rowsIn(chapter: KbChapter): readonly Row[] {
  switch (chapter.kind) {
    case 'prose':
      return chapter.items.map(({ id, title }) => ({ id, label: title }));
    case 'methods':
      return chapter.items.map(({ id, name }) => ({ id, label: name }));
    case 'faq':
      return chapter.items.map(({ id, q }) => ({ id, label: q }));
    case 'glossary':
      return chapter.groups.flatMap(({ title, terms }) =>
        terms.map(({ id, headword }, place) => ({
          id,
          label: headword,
          group: place === 0 ? title : undefined,
        })),
      );
  }
}

interface KbTreeProps {
  readonly document: KbDocument;
  readonly selectedId: string | undefined;
  readonly onSelect: (id: string) => void;
}

/** All of the knowledge base beside what is read: one stop for the Tab key, with arrows inside. */
export function KbTree({ document, selectedId, onSelect }: KbTreeProps) {
  const text = useText();
  const type = useType();
  const layer = useLayer();
  const { sound } = useServices();
  const language = useKbLanguage();
  const isRightToLeft = useIsRightToLeft();
  const tree = useRef<HTMLDivElement>(null);
  const chapterOf = (id: string | undefined) =>
    document.chapters.find(
      (chapter) => chapter.id === id || rowsIn(chapter).some((row) => row.id === id),
    )?.id;
  // The function runs for the first render only; later selections reach the set through the effect
  // below.
  const [open, setOpen] = useState<ReadonlySet<string>>(() => new Set([chapterOf(selectedId)!]));

  // What was chosen in the text shows in the tree.
  const selectedChapter = chapterOf(selectedId);
  // Adds to the open chapters, so those the reader opened stay open. A selected chapter is left
  // alone, because `tap` closes and selects it in one go, and opening it here would undo the
  // closing.
  useEffect(() => {
    if (selectedChapter && selectedChapter !== selectedId)
      setOpen((before) => new Set([...before, selectedChapter]));
  }, [selectedChapter, selectedId]);

  const setChapter = (id: string, isOpen: boolean) =>
    setOpen((before) => {
      // React compares the sets by identity, so changing the old one in place would not redraw the
      // tree.
      const next = new Set(before);
      if (isOpen) next.add(id);
      else next.delete(id);
      return next;
    });

  const move = (event: KeyboardEvent) => {
    // Closed chapters render no rows, so places in this list count only what can be seen, from top
    // to bottom.
    const rows = [...tree.current!.querySelectorAll<HTMLElement>('[role=treeitem]')];
    const from = rows.indexOf(event.target as HTMLElement);
    const row = rows[from];
    if (!row) return;
    // Chapter rows have `data-chapter` and the rows below them `data-parent`, so just one of the
    // two is set.
    const { chapter, parent } = row.dataset;
    const key = ownKey(event);
    // The arrow that leads deeper points the way the text runs, hence left in a right-to-left
    // layout.
    const toward = isRightToLeft ? 'ArrowLeft' : 'ArrowRight';
    const back = isRightToLeft ? 'ArrowRight' : 'ArrowLeft';
    // Stops at the ends instead of going round: on the last of 5 rows, ArrowDown asks for place 5,
    // gets 4 and stays there.
    const focus = (place: number) => rows[Math.min(Math.max(place, 0), rows.length - 1)]!.focus();
    if (key === 'ArrowDown') focus(from + 1);
    else if (key === 'ArrowUp') focus(from - 1);
    else if (key === 'Home') focus(0);
    else if (key === 'End') focus(rows.length - 1);
    else if (key === toward && chapter) {
      // Opening and stepping in take two presses, since the new rows are not rendered yet when the
      // first is handled.
      if (open.has(chapter)) focus(from + 1);
      else setChapter(chapter, true);
    } else if (key === back && chapter) setChapter(chapter, false);
    else if (key === back && parent)
      rows.find((other) => other.dataset.chapter === parent)?.focus();
    else return;
    // Reached only by keys that were handled, so that arrows, Home and End don't scroll as well,
    // while others such as Tab keep their usual effect.
    event.preventDefault();
  };

  // A chapter row both toggles and selects; a row below it leaves out `chapter` and only selects.
  const tap = (id: string, chapter?: string) => {
    sound.selectionHaptic();
    if (chapter) setChapter(chapter, !open.has(chapter));
    onSelect(id);
  };
  // Must follow the same rule as the rendering below, or the Tab key could be given a row that
  // isn't there.
  const shownIds = document.chapters.flatMap((chapter) => [
    chapter.id,
    ...(open.has(chapter.id) ? rowsIn(chapter).map(({ id }) => id) : []),
  ]);
  // The row that Tab reaches: the selected one if it is visible, else its chapter, else the first
  // row. With a term selected in a closed glossary, that is the glossary's own row.
  const reachable =
    selectedId && shownIds.includes(selectedId) ? selectedId : (selectedChapter ?? shownIds[0]);
  // A tabIndex of -1 takes a row out of the Tab order but still lets `move` focus it.
  const rowProps = (id: string) => ({
    role: 'treeitem',
    tabIndex: id === reachable ? 0 : -1,
    'aria-selected': id === selectedId,
    testId: `kb-wide-entry-${id}`,
  });

  return (
    <div className={styles.pane} data-testid="kb-wide-tree">
      <Pressable className={styles.back} style={type.plain(12)} onTap={() => layer?.dismiss()}>
        <Icon name="back" size={16} />
        {text('backAction')}
      </Pressable>
      <h1 className={styles.title} style={type.display(28, { height: 1.35, em: 0.06 })}>
        {text('compendiumTitle')}
      </h1>
      <div ref={tree} role="tree" aria-label={text('compendiumTitle')} onKeyDown={move}>
        {document.chapters.map((chapter) => {
          const isOpen = open.has(chapter.id);
          // An empty `short` falls back to the head of the title: "The idea: a mirror" is listed
          // as "The idea".
          const name = chapter.short || splitTitle(chapter.title)[0];
          return (
            <div key={chapter.id} role="none" className={styles.chapter}>
              <Pressable
                {...rowProps(chapter.id)}
                aria-level={1}
                aria-expanded={isOpen}
                data-chapter={chapter.id}
                className={styles.row}
                style={type.plain(15, { height: 1.6 })}
                press={false}
                onTap={() => tap(chapter.id, chapter.id)}
              >
                <span {...language}>{joinTexts(text, [chapter.no, name])}</span>
                <TurningChevron turn={isOpen ? 0.5 : 0} />
              </Pressable>
              {isOpen &&
                rowsIn(chapter).map(({ id, label, group }) => (
                  <div key={id} role="none">
                    {group && (
                      <p
                        className={styles.group}
                        style={type.plain(11.5, { height: 1.4, em: 0.2 })}
                        {...language}
                      >
                        {group}
                      </p>
                    )}
                    <Pressable
                      {...rowProps(id)}
                      aria-level={2}
                      data-parent={chapter.id}
                      className={styles.row}
                      style={type.plain(13.5, { height: 1.6 })}
                      press={false}
                      onTap={() => tap(id)}
                    >
                      <span {...language}>{label}</span>
                    </Pressable>
                  </div>
                ))}
            </div>
          );
        })}
      </div>
    </div>
  );
}
