/*
 * Lists questions one can tap, either to open a conversation or to follow an answer. Both lists
 * differ in title and layout but hand their props on to Rows, which draws the suggestions and
 * reports taps. A tap gives the index together with the element of the text, so that the caller
 * can let that text fly to its new place. The row on its way is then marked through launched.
 */
import { type ReactNode, useEffect, useRef } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { isLandscape, isWideLayout } from '#ui/layout/device-layout.ts';
import { useDeviceLayout } from '#ui/layout/use-device-layout.tsx';
import { ForwardChevron } from '#ui/text/chevrons.tsx';
import { isCjkLanguage } from '#ui/text/font-fallback.ts';
import styles from './suggestions.module.css';

interface SuggestionListProps {
  readonly suggestions: readonly string[];
  /** Gives the element of the text, which can lift out of its place. */
  readonly onPick?: (index: number, element: HTMLElement) => void;
  /**
   * Called after the list is drawn with at least one suggestion, not for an empty one.
   */
  readonly onShown?: () => void;
  /** The one that is on its way to becoming a question. */
  readonly launched?: number | undefined;
}

/** What one could begin with. */
export function OpeningSuggestions(props: SuggestionListProps) {
  const text = useText();
  const type = useType();
  const face = isCjkLanguage(type.language) ? type.serif : type.plain;
  return (
    <>
      <p
        className={styles.invitation}
        style={face(17, { height: 1.3, em: isCjkLanguage(type.language) ? 0.06 : 0.02 })}
        data-testid="ask-invite"
      >
        {text('askPrompt')}
      </p>
      {props.suggestions.length > 0 && (
        <Title above={16} testId="ask-suggest-title">
          {text('askTryAsking')}
        </Title>
      )}
      <div>
        <Rows {...props} kind="ask-suggestion" />
      </div>
    </>
  );
}

/** What one could ask next, below the last answer. */
export function FollowUpList(props: SuggestionListProps) {
  const text = useText();
  const layout = useDeviceLayout();
  // Both are needed for the rows to stand side by side; a wide screen held upright keeps them
  // stacked.
  const isWide = isWideLayout(layout) && isLandscape(layout);
  return (
    <>
      <Title above={28} testId="ask-follow-up-title">
        {text('askNext')}
      </Title>
      <div className={isWide ? styles.beside : undefined}>
        <Rows {...props} kind="ask-follow-up" isWide={isWide} />
      </div>
    </>
  );
}

interface TitleProps {
  readonly above: number;
  readonly testId: string;
  readonly children: ReactNode;
}

function Title({ above, testId, children }: TitleProps) {
  const type = useType();
  return (
    <p
      className={styles.title}
      style={{ ...type.plain(11.5, { em: 0.14 }), marginBlockStart: above }}
      data-testid={testId}
    >
      {children}
    </p>
  );
}

/**
 * The kind begins each row's test id, as in "ask-follow-up-0".
 */
interface RowsProps extends SuggestionListProps {
  readonly kind: string;
  readonly isWide?: boolean;
}

function Rows(props: RowsProps) {
  const { suggestions, onPick, onShown, launched, kind, isWide = false } = props;
  const type = useType();
  // Keeps the function from the first render. A new one passed later neither runs the effect again
  // nor takes its place.
  const tell = useRef(onShown);
  const isShown = suggestions.length > 0;
  // Runs when the list goes from empty to filled. Swapping three suggestions for two others leaves
  // isShown true and tells nothing.
  useEffect(() => {
    if (isShown) tell.current?.();
  }, [isShown]);
  const style = isWide
    ? type.plain(13.5, { height: 1.55, em: 0.02 })
    : type.plain(14, { height: 1.6, em: 0.02 });
  // The text is the key, so the suggestions in one list must differ from each other. The tap
  // handler looks up the span with data-launch-from and counts on finding it; without that
  // attribute onPick would receive null.
  return suggestions.map((suggestion, index) => (
    <Pressable
      key={suggestion}
      className={styles.row}
      style={style}
      data-launched={index === launched || undefined}
      testId={`${kind}-${index}`}
      onTap={({ currentTarget }) =>
        onPick?.(index, currentTarget.querySelector<HTMLElement>('[data-launch-from]')!)
      }
    >
      <span className={styles.mark} data-side="start" aria-hidden="true">
        ·
      </span>
      <span className={styles.words} data-launch-from>
        {suggestion}
      </span>
      <span className={styles.mark}>
        <ForwardChevron />
      </span>
    </Pressable>
  ));
}
