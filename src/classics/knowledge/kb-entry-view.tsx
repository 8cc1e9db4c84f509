/*
 * Shows one glossary term as a page, with links to the terms before and after it in its group. The
 * body runs in a fixed order: heading, trigram table for the one entry that has it, main text,
 * facets, list of items, and links into the atlas. `atlas-links.ts` decides which link counts as
 * one to the atlas and which volume it opens. Empty parts are left out together with their
 * headers.
 */
import type {
  KbEntryItem,
  KbGlossaryEntry,
  KbGlossaryGroup,
} from '#backend/packs/knowledge-pack.ts';
import { factsOf, pointBetween } from '#l10n/line-breaks.ts';
import type { FixedMessageKey } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { trigramByName } from '#signs/tables/trigrams.ts';
import { cssColor } from '#ui/color/color.ts';
import { useType } from '#ui/controls/use-type.ts';
import { Icon } from '#ui/icons/icon.tsx';
import { LineBar } from '#ui/icons/line-bar.tsx';
import { FadeSlideIn } from '#ui/motion/fade-slide-in.tsx';
import { baseSkinKind, skinNamed } from '#ui/skin/skins.ts';
import { useSkin } from '#ui/skin/use-skin.ts';
import { atlasLinkVolumeName, isAtlasLinkItem, leadsToHexagrams } from './atlas-links.ts';
import { CalloutCard } from './callout-card.tsx';
import { KbPageScaffold } from './kb-page-scaffold.tsx';
import { KbParagraph, KbParagraphColumn } from './kb-paragraph.tsx';
import {
  ArrowLinkRow,
  KbGroupHeader,
  KbHead,
  KbHomeLink,
  KbLabel,
  KbNote,
  KbTitle,
} from './kb-parts.tsx';
import { KbPrevNextBar, type Neighbour } from './kb-prev-next-bar.tsx';
import { useKbLanguage, useKbWays } from './kb-ways.ts';
import { splitParenthetical } from './kb-words.ts';
import styles from './knowledge.module.css';

interface KbGlossaryEntryViewProps {
  readonly group: KbGlossaryGroup;
  readonly index: number;
}

/** One term, with the way to its neighbours. */
export function KbGlossaryEntryView({ group, index }: KbGlossaryEntryViewProps) {
  // The caller must pass an index within the group; any other gives no entry, and reading its
  // headword would throw.
  const entry = group.terms[index]!;
  // Past either end of the group the lookup gives undefined, and so no neighbour. In a group of
  // five, index 0 looks up -1 and 1 and has only a next one; index 4 looks up 3 and 5 and has only
  // a previous one.
  const neighbour = (place: number): Neighbour | undefined => {
    const other = group.terms[place];
    return other && { id: other.id, title: splitParenthetical(other.headword)[0] };
  };
  return (
    <KbPageScaffold title={splitParenthetical(entry.headword)[0]} contentId={entry.id}>
      <FadeSlideIn>
        <KnowledgeDocumentBody entry={entry} kicker={group.title} />
      </FadeSlideIn>
      <KbPrevNextBar kind="Entry" previous={neighbour(index - 1)} next={neighbour(index + 1)} />
      <KbHomeLink />
    </KbPageScaffold>
  );
}

/**
 * The order here is the order on the page. Each pair has the key in `entry.facets` and the text
 * for its header.
 */
const facets: readonly (readonly [string, FixedMessageKey])[] = [
  ['image', 'knowledgeInTheClassics'],
  ['dial', 'knowledgeOnTheDial'],
  ['daily', 'knowledgeSmallAct'],
];

interface KnowledgeDocumentBodyProps {
  readonly entry: KbGlossaryEntry;
  /** The title of its group. */
  readonly kicker: string;
}

function KnowledgeDocumentBody({ entry, kicker }: KnowledgeDocumentBodyProps) {
  const text = useText();
  const type = useType();
  const { openAtlas } = useKbWays();
  const body = type.plain(15.5, { height: 1.85, em: 0.02 });
  const [name, other] = splitParenthetical(entry.headword);
  // Only the first link to the atlas is used, even if the entry has several.
  const link = entry.links.find(isAtlasLinkItem);
  // Decides where the atlas link stands, so that it appears once: at the end of the dial section
  // if that has text, otherwise after all the facets.
  const hasDial = (entry.facets.dial?.length ?? 0) > 0;
  // An empty label falls back to the app's own words. `isInDocument` is then false, so that the
  // label isn't marked with the document's language.
  const atlasLink = link && (
    <ArrowLinkRow
      isInDocument={link.label !== ''}
      label={link.label || text('knowledgeSeeFullTable')}
      testId="kb-atlas-link"
      onTap={() => openAtlas(atlasLinkVolumeName(link, entry.id))}
    />
  );
  return (
    <>
      <KbHead>
        {kicker && <KbLabel>{kicker}</KbLabel>}
        <KbTitle size={30}>{name}</KbTitle>
        {other && <KbNote size={14}>{other}</KbNote>}
      </KbHead>
      {entry.id === 'term.trigrams' && <TrigramTable />}
      {entry.body.length > 0 && (
        <section className={styles.section}>
          {entry.callout ? (
            <CalloutCard body={entry.body} />
          ) : (
            <KbParagraphColumn body={entry.body} style={body} />
          )}
        </section>
      )}
      {facets.map(([facet, label]) => {
        // A facet that the entry lacks counts as empty and draws no section, not even its header.
        const runs = entry.facets[facet] ?? [];
        return (
          runs.length > 0 && (
            <section key={facet} className={styles.section}>
              <KbGroupHeader title={text(label)} />
              <KbParagraph runs={runs} style={body} />
              {facet === 'dial' && atlasLink}
            </section>
          )
        );
      })}
      {!hasDial && atlasLink}
      <KbTermList entry={entry} />
      {leadsToHexagrams(entry.id) && (
        <ArrowLinkRow
          label={text('knowledgeViewInAtlas')}
          testId={`kb-atlas-tail-${entry.id}`}
          onTap={() => openAtlas('hexagrams')}
        />
      )}
    </>
  );
}

function KbTermList({ entry }: { readonly entry: KbGlossaryEntry }) {
  const type = useType();
  // Read before the early return below, because hooks must run in the same order on every render.
  const worn = baseSkinKind(useSkin());
  if (entry.items.length === 0) return null;
  return (
    <dl className={styles.terms}>
      {entry.items.map((item, place) => (
        <div key={place}>
          <dt
            className={styles.term}
            style={type.plain(15, { height: 1.6, weight: 600 })}
            aria-current={item.skin === worn || undefined}
          >
            <TermLead item={item} isWorn={item.skin === worn} />
          </dt>
          <dd className={styles.termText}>
            <KbParagraph runs={item.body} style={type.plain(15.5, { height: 1.85 })} />
          </dd>
        </div>
      ))}
    </dl>
  );
}

interface TermLeadProps {
  readonly item: KbEntryItem;
  readonly isWorn: boolean;
}

/** A skin has its colour in front, and a check mark if it is worn. */
function TermLead({ item: { lead, skin }, isWorn }: TermLeadProps) {
  const type = useType();
  const language = useKbLanguage();
  if (!skin) {
    // A lead with an addition is joined again by `pointBetween`, with the addition in a quieter
    // style.
    const [name, addition] = factsOf(lead);
    if (addition) {
      return (
        <span {...language}>
          {name}
          <span className={styles.quiet}>{pointBetween + addition}</span>
        </span>
      );
    }
    // Splits before the bracket, which stays with the second part: in '甲【乙】' it is found at 1,
    // giving '甲' in serif and '【乙】' as it was. Without a bracket the result is -1 and the lead is
    // shown whole.
    const bracket = lead.indexOf('【');
    if (bracket < 0) return <span {...language}>{lead}</span>;
    return (
      <span {...language}>
        <span style={type.serif(16, { weight: 600 })}>{lead.slice(0, bracket)}</span>
        {lead.slice(bracket)}
      </span>
    );
  }
  return (
    <>
      <span className={styles.swatch} style={{ background: cssColor(skinNamed(skin).accent) }} />
      <span {...language}>{lead}</span>
      {isWorn && <Icon name="check" size={18} />}
    </>
  );
}

/**
 * Neighbours are opposites in all three lines, as 乾 with three yang lines and 坤 with three yin
 * ones. Reordering single names would break the pairs, and `trigramByName` looks each one up by
 * exactly this character.
 */
const inPairs = ['乾', '坤', '震', '巽', '坎', '离', '艮', '兑'];

/** The eight, each beside its opposite. */
function TrigramTable() {
  // The lines are drawn from last to first. `toReversed` makes a copy; reversing in place would
  // turn the shared table over at each render.
  const type = useType();
  return (
    <ul className={styles.trigrams} {...useKbLanguage()}>
      {inPairs.map((name) => (
        <li key={name} className={styles.trigram}>
          <span className={styles.trigramLines}>
            {trigramByName(name)
              .lines.toReversed()
              .map((isYang, line) => (
                <LineBar key={line} isYang={isYang} width={22} thickness={2.5} />
              ))}
          </span>
          <span className={styles.quiet} style={type.serif(13, { height: 1.2 })} lang="zh">
            {name}
          </span>
        </li>
      ))}
    </ul>
  );
}
