/*
 * Shows links from an entry of the atlas into the knowledge base, as a section of chips. The two
 * fixed lists hold the links for solar terms and for hexagrams; whoever draws the section passes
 * one of them, and a tap opens the knowledge base at the id of the chip.
 */
import type { FixedMessageKey } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { openKnowledgeBasePage } from '#services/knowledge.ts';
import { useServices } from '#services/use-services.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { ForwardChevron } from '#ui/text/chevrons.tsx';
import styles from './knowledge-chips.module.css';
import { Section } from './section.tsx';

/** An entry of the knowledge base, and what the link to it is called. */
type KnowledgeLink = readonly [id: string, label: FixedMessageKey];

/**
 * The first of each pair serves as the anchor to open, as the React key and as the end of the test
 * id, so it may stand only once in a list.
 */
export const termKnowledge: readonly KnowledgeLink[] = [
  ['term.terms24', 'solarTermTermsTitle'],
  ['term.pentads', 'solarTermPentadsTitle'],
  ['term.ecliptic', 'solarTermEclipticLongitude'],
  ['term.calendar-policy', 'solarTermYearMonthTurn'],
];

/**
 * The labels are message keys, not words; they are turned into the reader's language only when the
 * chips are drawn.
 */
export const hexagramKnowledge: readonly KnowledgeLink[] = [
  ['term.hexagrams', 'studySixtyFourHexagrams'],
  ['term.trigrams', 'studyEightTrigrams'],
  ['term.yao', 'studyLinesAndPlaces'],
  ['term.change', 'studyPrimaryChangingRelating'],
  ['term.derived', 'studyNuclearOppositeInverted'],
];

interface KnowledgeChipsProps {
  readonly links: readonly KnowledgeLink[];
  /**
   * Names the section itself and begins the id of each chip: `x` and `term.yao` give `x-term.yao`.
   */
  readonly testId: string;
}

/** What stands behind an entry of the atlas. */
export function KnowledgeChips({ links, testId }: KnowledgeChipsProps) {
  const text = useText();
  const type = useType();
  const { sound } = useServices();
  return (
    <Section title={text('compendiumRelatedTitle')} name="kb" testId={testId}>
      <ul className={styles.chips}>
        {links.map(([id, label]) => (
          <li key={id}>
            <Pressable
              className={styles.chip}
              style={type.plain(13, { height: 1.3, em: 0.08 })}
              testId={`${testId}-${id}`}
              onTap={() => {
                sound.selectionHaptic();
                // The tap doesn't wait for the page to open, so its promise is dropped on purpose.
                void openKnowledgeBasePage({ anchor: id });
              }}
            >
              {text(label)} <ForwardChevron />
            </Pressable>
          </li>
        ))}
      </ul>
    </Section>
  );
}
