import { type KeyboardEvent, type ReactNode, useEffect, useId, useRef, useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { IconButton } from '#ui/controls/icon-button.tsx';
import { isComposingKey, ownKey } from '#ui/controls/own-key.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { inField, useType } from '#ui/controls/use-type.ts';
import { Icon } from '#ui/icons/icon.tsx';
import { SpokenStatus } from '#ui/text/spoken-status.tsx';
import { ProgressRing } from './progress-ring.tsx';
import styles from './search-list.module.css';

export interface SearchRow {
  readonly key: string | number;
  readonly content: ReactNode;
  readonly isChosen?: boolean;
  readonly testId?: string;
  readonly onTake: () => void;
}

interface SearchListProps {
  /** What is searched for; stands in the empty field too. */
  readonly hint: string;
  readonly query: string;
  readonly onQuery: (query: string) => void;
  readonly onFocus?: () => void;
  /** Enter, with no row marked. */
  readonly onSubmit?: () => void;
  /** Stands above the rows, and moves with them. */
  readonly heading?: ReactNode;
  readonly rows: readonly SearchRow[];
  /** How many of the rows were found; spoken, since a screen reader doesn't see the list change. */
  readonly hitCount?: number | undefined;
  /** What is searched in is still on its way. */
  readonly isLoading?: boolean;
  /** Stands below the rows, or in place of them. */
  readonly note?: string | undefined;
}

/**
 * A field with the rows that match it. The arrow keys mark a row while the field keeps the focus,
 * so that one can go on typing.
 */
export function SearchList(props: SearchListProps) {
  const {
    hint,
    query,
    onQuery,
    onFocus,
    onSubmit,
    heading,
    rows,
    hitCount,
    isLoading = false,
    note,
  } = props;
  const text = useText();
  const type = useType();
  const listId = useId();
  const field = useRef<HTMLInputElement>(null);
  const list = useRef<HTMLDivElement>(null);
  const [marked, setMarked] = useState<{ readonly query: string; readonly place: number }>();
  const place = marked?.query === query && marked.place < rows.length ? marked.place : -1;
  const rowId = (row: number) => `${listId}-${row}`;

  useEffect(() => {
    if (place >= 0) list.current?.children[place]?.scrollIntoView({ block: 'nearest' });
  }, [place]);

  // A long list opens at the present choice.
  useEffect(() => {
    const chosen = list.current!.querySelector<HTMLElement>('[aria-selected=true]');
    const scroller = list.current!.parentElement!;
    if (chosen) scroller.scrollTop = chosen.offsetTop - scroller.clientHeight / 2;
  }, []);

  const onKeyDown = (event: KeyboardEvent) => {
    // While characters are being composed, the keys belong to that.
    if (isComposingKey(event.nativeEvent)) return;
    const step = { ArrowDown: 1, ArrowUp: -1 }[ownKey(event)];
    if (step !== undefined) {
      const next = Math.min(Math.max(place + step, -1), rows.length - 1);
      setMarked({ query, place: next });
    } else if (event.key === 'Enter') {
      if (place >= 0) rows[place]!.onTake();
      else onSubmit?.();
    } else return;
    event.preventDefault();
  };

  const clear = () => {
    onQuery('');
    field.current?.focus();
  };

  return (
    <>
      <div className={styles.field}>
        <span className={styles.lens}>
          {isLoading ? <ProgressRing size={16} /> : <Icon name="search" size={18} />}
        </span>
        <input
          ref={field}
          className={styles.input}
          style={inField(type.plain(16))}
          type="text"
          role="combobox"
          aria-label={hint}
          aria-autocomplete="list"
          aria-expanded={rows.length > 0}
          aria-controls={listId}
          aria-activedescendant={place >= 0 ? rowId(place) : undefined}
          placeholder={hint}
          autoComplete="off"
          autoCorrect="off"
          spellCheck={false}
          enterKeyHint="search"
          value={query}
          onChange={(event) => onQuery(event.target.value)}
          onFocus={onFocus}
          onKeyDown={onKeyDown}
        />
        {query.trim() !== '' && (
          <IconButton icon="close" size={16} label={text('placeSearchClear')} onTap={clear} />
        )}
      </div>
      <SpokenStatus>
        {hitCount === undefined ? undefined : text('searchHitCount', { count: hitCount })}
      </SpokenStatus>
      <div className={styles.scroller}>
        {heading}
        <div ref={list} id={listId} role="listbox" aria-label={hint}>
          {rows.map(({ key, content, isChosen = false, testId, onTake }, row) => (
            <Pressable
              key={key}
              id={rowId(row)}
              role="option"
              tabIndex={-1}
              aria-selected={isChosen}
              className={styles.row}
              data-marked={row === place || undefined}
              press={{ scale: 0.98, opacity: 1 }}
              testId={testId}
              onTap={onTake}
            >
              {content}
            </Pressable>
          ))}
        </div>
        {note && (
          <p className={styles.note} style={type.plain(13, { height: 1.6 })}>
            {note}
          </p>
        )}
      </div>
    </>
  );
}

interface SearchRowTextProps {
  readonly title: string;
  readonly subtitle?: string | undefined;
  readonly isChosen?: boolean;
}

/** Names of places may be in another script than the line around them. */
export function SearchRowText({ title, subtitle, isChosen = false }: SearchRowTextProps) {
  const type = useType();
  return (
    <span className={styles.words} data-chosen={isChosen || undefined}>
      <span style={type.plain(15, { weight: isChosen ? 600 : 400 })}>
        <bdi>{title}</bdi>
      </span>
      {subtitle && (
        <span className={styles.subtitle} style={type.plain(12)}>
          <bdi>{subtitle}</bdi>
        </span>
      )}
    </span>
  );
}
