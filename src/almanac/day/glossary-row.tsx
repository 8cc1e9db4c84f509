import { ChineseNames } from '#l10n/chinese-names.tsx';
import { pointBetween } from '#l10n/line-breaks.ts';
import { openKnowledgeBasePage } from '#services/knowledge.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { ForwardChevron } from '#ui/text/chevrons.tsx';
import { isCjkLanguage } from '#ui/text/font-fallback.ts';
import { useGlossary } from '../glossary/glossary.ts';
import { LuckyDot } from './double-hour-cell.tsx';
import styles from './glossary-row.module.css';

interface GlossaryRowProps {
  readonly id: string;
  /** What kind of word it is. */
  readonly kind?: string;
  /** Its name where the glossary has none. */
  readonly name: string;
  /** Brings luck. */
  readonly isLucky?: boolean;
  /** The entry of the knowledge base on all words of its kind. */
  readonly anchor: string;
}

/** 端午（节） as its name and what stands in brackets. */
export function splitName(name: string): readonly [name: string, addition?: string] {
  const bracket = name.indexOf('（', 1);
  if (bracket < 0 || !name.endsWith('）')) return [name];
  return [name.slice(0, bracket), name.slice(bracket + 1, -1)];
}

/** A word of the almanac, and what it means. Behind it stands what such words are about. */
export function GlossaryRow({ id, kind, name, isLucky = false, anchor }: GlossaryRowProps) {
  const type = useType();
  const entry = useGlossary()(id);
  const [shown, addition] = splitName(entry?.name ?? name);
  return (
    <li>
      {/* Another button once the glossary is there: Safari's engine cuts off one that grows. */}
      <Pressable
        key={entry ? 'told' : 'named'}
        className={styles.row}
        testId={`day-note-${id}`}
        onTap={() => void openKnowledgeBasePage({ anchor })}
      >
        <span className={styles.name} style={type.serif(15, { height: 1.6 })}>
          {isLucky && (
            <span className={styles.lucky}>
              <LuckyDot />
            </span>
          )}
          {kind && isCjkLanguage(type.language) && (
            <span className={styles.kind}>{kind + pointBetween}</span>
          )}
          <ChineseNames>{shown}</ChineseNames>
          {addition && (
            <span className={styles.addition} style={type.serif(10.5, { height: 1.5 })}>
              <ChineseNames>{addition}</ChineseNames>
            </span>
          )}
        </span>
        <span className={styles.brief} dir="auto" style={type.plain(12.5, { height: 1.6 })}>
          {entry?.brief}
        </span>
        <span className={styles.chevron}>
          <ForwardChevron />
        </span>
      </Pressable>
    </li>
  );
}
