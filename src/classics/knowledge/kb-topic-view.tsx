/*
 * Shows one method of a chapter from its name down to its numbered steps, leaving out the sections
 * that are empty. It takes the chapter and an index rather than the method alone, because the
 * links to the previous and next method come from the same list. `KbNumberedStep` draws one step
 * of that method.
 */
import type { KbMethodsChapter, KbParagraph as Paragraph } from '#backend/packs/knowledge-pack.ts';
import { useText } from '#l10n/use-text.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { FadeSlideIn } from '#ui/motion/fade-slide-in.tsx';
import { KbPageScaffold } from './kb-page-scaffold.tsx';
import { KbParagraph, KbParagraphColumn } from './kb-paragraph.tsx';
import { KbGroupHeader, KbHead, KbHomeLink, KbMethodBadge, KbNote, KbTitle } from './kb-parts.tsx';
import { KbPrevNextBar, type Neighbour } from './kb-prev-next-bar.tsx';
import styles from './knowledge.module.css';

interface KbTopicViewProps {
  readonly chapter: KbMethodsChapter;
  /**
   * Must lie within `chapter.items`, since the method is read without a check. The targets from
   * `locate` keep to this.
   */
  readonly index: number;
}

/** One way to cast. */
export function KbTopicView({ chapter, index }: KbTopicViewProps) {
  const text = useText();
  const type = useType();
  // `KbNumberedStep` repeats these values for its own text, so a change here belongs there too if
  // the sections are to look alike.
  const body = type.plain(15.5, { height: 1.85, em: 0.02 });
  const method = chapter.items[index]!;
  // Reading past either end of the list gives undefined, which tells the bar to leave that side
  // out. With 7 methods, index 6 asks for place 7 and index 0 for place -1, and neither exists.
  const neighbour = (place: number): Neighbour | undefined => {
    const other = chapter.items[place];
    return other && { id: other.id, title: other.name };
  };
  return (
    <KbPageScaffold title={method.name} contentId={method.id}>
      <FadeSlideIn>
        <KbHead>
          <KbMethodBadge method={method.key} size={52} />
          <KbTitle size={30}>{method.name}</KbTitle>
          {method.alias && <KbNote size={14}>{method.alias}</KbNote>}
        </KbHead>
      </FadeSlideIn>
      <FadeSlideIn index={1}>
        {method.essence.length > 0 && (
          <section className={styles.section}>
            <KbGroupHeader title={text('knowledgeMethodSpirit')} />
            <KbParagraphColumn body={method.essence} style={body} />
          </section>
        )}
        {method.scenes.length > 0 && (
          <section className={styles.section}>
            <KbGroupHeader title={text('knowledgeMethodWhenToUse')} />
            <KbParagraph runs={method.scenes} style={body} />
          </section>
        )}
      </FadeSlideIn>
      {method.steps.length > 0 && (
        <FadeSlideIn index={2}>
          <section className={styles.section}>
            <KbGroupHeader title={text('knowledgeMethodSteps')} />
            <ol className={styles.steps}>
              {method.steps.map((step, place) => (
                <KbNumberedStep key={place} number={place + 1} step={step} />
              ))}
            </ol>
          </section>
        </FadeSlideIn>
      )}
      <KbPrevNextBar kind="Method" previous={neighbour(index - 1)} next={neighbour(index + 1)} />
      <KbHomeLink />
    </KbPageScaffold>
  );
}

interface KbNumberedStepProps {
  /**
   * Counts from 1: the step at place 0 gets number 1.
   */
  readonly number: number;
  readonly step: Paragraph;
}

/**
 * The number drawn here is a translated label and hidden from screen readers, because the ordered
 * list around it already carries the order.
 */
function KbNumberedStep({ number, step }: KbNumberedStepProps) {
  const text = useText();
  const type = useType();
  return (
    <li className={styles.step}>
      <span className={styles.stepNumber} style={type.serif(13.5, { height: 1.1 })} aria-hidden>
        {text('knowledgeNumberLabel', { number })}
      </span>
      <KbParagraph runs={step} style={type.plain(15.5, { height: 1.85, em: 0.02 })} />
    </li>
  );
}
