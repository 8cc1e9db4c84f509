import type { ReactNode } from 'react';
import type { KbRun } from '#backend/packs/knowledge-pack.ts';
import { pointBetween } from '#l10n/line-breaks.ts';
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import type { CastMethod } from '#signs/engine/casting-request.ts';
import { keptMethodLabel } from '#signs/words/cast-method-label.ts';
import { FittedText } from '#ui/controls/fitted-text.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { atMost, useType } from '#ui/controls/use-type.ts';
import { Icon } from '#ui/icons/icon.tsx';
import { useHasLayoutOverride } from '#ui/layout/use-device-layout.tsx';
import { KbParagraph } from './kb-paragraph.tsx';
import { useKbLanguage, useKbWays } from './kb-ways.ts';
import styles from './knowledge.module.css';

/** The beginning of a page, as its language runs. */
export const KbHead = ({ children }: { readonly children: ReactNode }) => (
  <div className={styles.head} {...useKbLanguage()}>
    {children}
  </div>
);

interface KbTitleProps {
  readonly children: string;
  readonly size?: number;
}

/** The title of the page, from which reading begins. Beside the tree it is the second one. */
export function KbTitle({ children, size = 28 }: KbTitleProps) {
  const type = useType();
  const Heading = useHasLayoutOverride() ? 'h2' : 'h1';
  return (
    <Heading
      className={styles.title}
      // No word of a title may be wider than a small phone.
      style={atMost('14cqi', type.display(size, { height: 1.35, em: 0.06 }))}
      data-first-focus
      tabIndex={-1}
      {...useKbLanguage()}
    >
      {children}
    </Heading>
  );
}

interface KbWordsProps {
  readonly size: number;
  readonly children: ReactNode;
}

/** Quiet words of the document below a title. */
export function KbNote({ size, children }: KbWordsProps) {
  const type = useType();
  return (
    <p className={styles.note} style={type.plain(size, { height: 1.6 })} {...useKbLanguage()}>
      {children}
    </p>
  );
}

/** The number or the kind of what follows. */
export function KbLabel({ children }: { readonly children: string }) {
  const type = useType();
  return (
    <p
      className={styles.label}
      style={type.plain(11.5, { height: 1.4, em: 0.2 })}
      {...useKbLanguage()}
    >
      {children}
    </p>
  );
}

export function KbLead({ runs }: { readonly runs: readonly KbRun[] }) {
  const type = useType();
  if (runs.length === 0) return null;
  return (
    <KbParagraph
      runs={runs}
      className={styles.lead}
      style={type.plain(15, { height: 1.9, em: 0.02 })}
    />
  );
}

interface KbGroupHeaderProps {
  readonly title: string;
  readonly subtitle?: string;
}

export function KbGroupHeader({ title, subtitle }: KbGroupHeaderProps) {
  const type = useType();
  return (
    <h3
      className={styles.groupHeader}
      style={type.plain(11.5, { height: 1.4, em: 0.2 })}
      {...useKbLanguage()}
    >
      {title}
      {subtitle && <span className={styles.quiet}>{pointBetween + subtitle}</span>}
    </h3>
  );
}

interface KbListRowProps {
  readonly size: 'large' | 'middle' | 'small';
  readonly trailing?: string;
  readonly onTap: () => void;
  readonly testId?: string;
  readonly children: ReactNode;
}

/** A row that opens something, as high as its text needs. */
export function KbListRow({ size, trailing, onTap, testId, children }: KbListRowProps) {
  const type = useType();
  const { sound } = useServices();
  return (
    <Pressable
      className={styles.row}
      data-size={size}
      testId={testId}
      onTap={() => {
        sound.selectionHaptic();
        onTap();
      }}
    >
      <span className={styles.rowContent} {...useKbLanguage()}>
        {children}
      </span>
      {trailing && (
        <span className={styles.quiet} style={type.plain(12.5)}>
          {trailing}
        </span>
      )}
      <span className={styles.chevron}>
        <Icon name="forward" size={14} />
      </span>
    </Pressable>
  );
}

interface ArrowLinkRowProps {
  readonly label: string;
  readonly isQuiet?: boolean;
  readonly isInDocument?: boolean;
  readonly onTap: () => void;
  readonly testId?: string;
}

/** A link that leads on, at the end of a text. */
export function ArrowLinkRow({ label, isQuiet, isInDocument, onTap, testId }: ArrowLinkRowProps) {
  const type = useType();
  const { sound } = useServices();
  const language = useKbLanguage();
  return (
    <Pressable
      className={styles.link}
      data-quiet={isQuiet || undefined}
      style={type.plain(isQuiet ? 13 : 14, { height: 1.5, weight: isQuiet ? 400 : 600 })}
      testId={testId}
      onTap={() => {
        sound.selectionHaptic();
        onTap();
      }}
    >
      <span {...(isInDocument && language)}>{label}</span>
      <span className={styles.arrow} aria-hidden="true" />
    </Pressable>
  );
}

/** For who came here by a link from elsewhere. */
export function KbHomeLink() {
  const text = useText();
  const { hasHomeLink, open } = useKbWays();
  if (!hasHomeLink) return null;
  return (
    <div className={styles.homeLink}>
      <ArrowLinkRow
        isQuiet
        label={text('knowledgeHome')}
        testId="kb-guide-link"
        onTap={() => open()}
      />
    </div>
  );
}

interface KbMethodBadgeProps {
  readonly method: CastMethod | string;
  readonly size: number;
}

/** A way to cast by its name in the app; nothing for one that this version doesn't know. */
export function KbMethodBadge({ method, size }: KbMethodBadgeProps) {
  const text = useText();
  const type = useType();
  const label = keptMethodLabel(text, method);
  if (!label) return null;
  // Its circle stays as it is, so its letters grow but little.
  const letters = 0.3 * size;
  return (
    <span className={styles.badge} style={{ inlineSize: size, blockSize: size }}>
      <span
        style={{
          ...type.display(letters, { height: 1.1 }),
          fontSize: `min(${letters / 16}rem, ${1.15 * letters}px)`,
          inlineSize: 0.76 * size,
        }}
      >
        <FittedText>{label}</FittedText>
      </span>
    </span>
  );
}
