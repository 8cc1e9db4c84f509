/*
 * Switches the head of the shelf between its title and a search field. The parent owns whether
 * searching is on and receives the query, while the typed text lives here, since it can run ahead
 * of the query during composition. Both halves stay in the document and take turns being inert, so
 * focus can move only after the new state has been rendered. That is why opening and closing flush
 * their updates first.
 */
import { useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { useText } from '#l10n/use-text.tsx';
import { isComposingKey } from '#ui/controls/own-key.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { inField, inHeader, useType } from '#ui/controls/use-type.ts';
import { Icon } from '#ui/icons/icon.tsx';
import { useMotionSettings } from '#ui/motion/activity.tsx';
import { useBackLevel } from '#ui/pages/use-back-level.ts';
import styles from './shelf-header.module.css';

interface ShelfHeaderProps {
  readonly caption: string;
  readonly isSearching: boolean;
  /** There is something to look through. */
  readonly canSearch: boolean;
  /**
   * Read once, as the first value of the field; a later change of this prop does not reach it.
   */
  readonly typedBefore: string;
  readonly onSearchingChange: (isSearching: boolean) => void;
  readonly onQuery: (query: string) => void;
}

/** The shelf's title and what stands on it; a tap on the glass makes room for words to look for. */
export function ShelfHeader(props: ShelfHeaderProps) {
  const { caption, isSearching, canSearch, onSearchingChange, onQuery } = props;
  const text = useText();
  const type = useType();
  const field = useRef<HTMLInputElement>(null);
  const toggle = useRef<HTMLButtonElement>(null);
  const [typed, setTyped] = useState(props.typedBefore);

  // The field is inert until searching is on, and an inert element takes no focus, so the flush
  // has to come before the focus call.
  function open(): void {
    // Within the tap, or phones keep their keyboard down.
    flushSync(() => onSearchingChange(true));
    field.current?.focus({ preventScroll: true });
  }

  function close(): void {
    // Two parents up is the element that holds both the field and the cancel button, so focus on
    // either counts. It must be read before the flush, which makes both inert and may take the
    // focus away.
    const hadFocus = field.current?.parentElement?.parentElement?.contains(document.activeElement);
    // Clears the words as well as closing, so the shelf is not left narrowed by a query that
    // nobody can see. The toggle stops being inert in this same flush and can then take focus.
    flushSync(() => {
      onSearchingChange(false);
      setTyped('');
      onQuery('');
    });
    // If focus was elsewhere when the search closed, it is left there.
    if (hadFocus) toggle.current?.focus({ preventScroll: true });
  }

  // On another tab Back means something else.
  const { active } = useMotionSettings();
  useBackLevel(isSearching && active, close);
  return (
    <header className={styles.header} data-searching={isSearching || undefined}>
      <div className={styles.titles} inert={isSearching}>
        <h1 style={type.display(22, { weight: 700, height: 1.3, em: 0.1 })}>
          {text('daybookTitle')}
        </h1>
        <p style={type.plain(12, { height: 1.4, em: 0.04 })}>
          <ChineseNames>{caption}</ChineseNames>
        </p>
      </div>
      <div className={styles.search} hidden={!canSearch}>
        <div className={styles.box} data-testid="shelf-search-box">
          <Pressable
            ref={toggle}
            className={styles.toggle}
            shape="circle"
            aria-label={text('shelfSearchAction')}
            aria-expanded={isSearching}
            inert={isSearching}
            testId="shelf-search-toggle"
            onTap={open}
          >
            <Icon name="search" size={20} />
          </Pressable>
          <input
            ref={field}
            className={styles.field}
            style={inField(type.plain(16, { height: 1.4 }))}
            type="search"
            enterKeyHint="search"
            autoComplete="off"
            autoCorrect="off"
            spellCheck={false}
            aria-label={text('shelfSearchAction')}
            placeholder={text('shelfSearchHint')}
            inert={!isSearching}
            data-testid="shelf-search-field"
            value={typed}
            onChange={({ target, nativeEvent }) => {
              // The field is controlled, so it must follow each change, even in the middle of a
              // composition; only the query waits, and onCompositionEnd then sends the finished
              // words.
              setTyped(target.value);
              // A syllable that is still being put together is no word yet.
              if (!(nativeEvent as InputEvent).isComposing) onQuery(target.value);
            }}
            onCompositionEnd={({ currentTarget }) => onQuery(currentTarget.value)}
            onKeyDown={(event) => {
              // While a syllable is being put together, Enter belongs to the input method.
              // Otherwise the query has already been sent with the last change, so Enter only
              // leaves the field.
              if (event.key === 'Enter' && !isComposingKey(event.nativeEvent))
                event.currentTarget.blur();
            }}
          />
        </div>
        <Pressable
          className={styles.cancel}
          style={inHeader(type.plain(14))}
          inert={!isSearching}
          testId="shelf-search-close"
          onTap={close}
        >
          {text('cancelAction')}
        </Pressable>
      </div>
    </header>
  );
}
