/*
 * Draws the plain text parts of a settings list: a row with a title and its value, a small note
 * and a section heading. The row builds its words once and then decides whether they stand in a
 * control or in a plain box. Texts take their size and spacing from useType, whose language also
 * decides how a row is laid out. Nothing here holds state, so a new value shows as soon as the
 * caller passes it.
 */
import type { ReactNode } from 'react';
import { hasShortLabels } from '#l10n/language-traits.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { AnimatedText } from '#ui/motion/animated-text.tsx';
import { Chevron } from './chevron.tsx';
import styles from './rows.module.css';

interface SettingsRowProps {
  readonly title: string;
  readonly value: string;
  /**
   * Left out or empty, it draws no line under the value.
   */
  readonly subtitle?: string | undefined;
  readonly emphasised?: boolean;
  readonly chevron?: boolean;
  /** Another control at the row's end. */
  readonly beside?: ReactNode;
  /** What a tap does, for who can't see it. */
  readonly hint?: string;
  /** Without it the row only tells something. */
  readonly onTap?: (() => void) | undefined;
  readonly testId?: string;
}

/** A title and what is set for it. */
export function SettingsRow(props: SettingsRowProps) {
  const { title, value, subtitle, emphasised, chevron, beside, hint, onTap, testId } = props;
  const type = useType();
  // Short labels let title and value share the room, so the value is held to two lines. Otherwise
  // the values are marked as stacked and may take any number of lines. The mark is undefined and
  // not false when unwanted, because React would write data-stacked="false", which a selector for
  // the bare attribute still matches.
  const compact = hasShortLabels(type.language);
  const content = (
    <>
      <span className={styles.title} style={type.plain(12.5, { height: 1.25, em: 0.16 })}>
        {title}
      </span>
      <span className={styles.values} data-stacked={!compact || undefined}>
        <span className={styles.value} data-emphasised={emphasised || undefined}>
          <AnimatedText
            text={value}
            style={type.plain(16, { height: 1.25, em: 0.08 })}
            alignment="end end"
            {...(compact && { maxLines: 2 })}
          />
          {chevron && <Chevron className={styles.chevron} style={type.plain(16)} />}
        </span>
        {subtitle && (
          <span className={styles.subtitle} style={type.plain(11.5, { height: 1.25 })}>
            {subtitle}
          </span>
        )}
      </span>
    </>
  );
  // The control at the end is a sibling of the tappable part, not a child, so one control isn't
  // nested in another. The hint goes to the Pressable alone; without onTap it is dropped.
  return (
    <div className={styles.row} data-testid={testId}>
      {onTap ? (
        <Pressable
          className={styles.content}
          radius={10}
          press={{ scale: 1 }}
          aria-description={hint}
          onTap={onTap}
        >
          {content}
        </Pressable>
      ) : (
        <div className={styles.content}>{content}</div>
      )}
      {beside}
    </div>
  );
}

export function CaptionNote({ children }: { readonly children: ReactNode }) {
  const type = useType();
  return (
    <p className={styles.note} style={type.plain(11.5, { height: 1.6, em: 0.08 })}>
      {children}
    </p>
  );
}

interface SectionLabelProps {
  readonly title: string;
  readonly note?: string | undefined;
}

/**
 * The note sits inside the h3, so it is read out as part of the heading.
 */
export function SectionLabel({ title, note }: SectionLabelProps) {
  const type = useType();
  return (
    <h3 className={styles.section} style={type.plain(12.5, { height: 1.44, em: 0.12 })}>
      {title}
      {note && (
        <span className={styles.sectionNote} style={type.plain(11.5, { height: 1.4, em: 0.08 })}>
          {note}
        </span>
      )}
    </h3>
  );
}
