/*
 * Shows one chapter as a page: its heading, then its content in the form that its kind asks for,
 * then the way home. Essays and answers are read on the page itself, while the rows of methods and
 * terms open a page of their own through `useKbWays`. An anchor names the part to begin at: the
 * scaffold glides to the element whose `data-anchor` matches it, and a question of that id also
 * starts open. The only state kept here is whether each answer is open.
 */
import { useId, useLayoutEffect, useRef, useState } from 'react';
import type {
  KbChapter,
  KbFaqItem,
  KbGlossaryGroup,
  KbMethod,
  KbProseItem,
} from '#backend/packs/knowledge-pack.ts';
import { useServices } from '#services/use-services.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { TurningChevron } from '#ui/controls/small-buttons.tsx';
import { atMost, useType } from '#ui/controls/use-type.ts';
import { FadeSlideIn } from '#ui/motion/fade-slide-in.tsx';
import { CalloutCard } from './callout-card.tsx';
import { KbPageScaffold, kbContent } from './kb-page-scaffold.tsx';
import { KbParagraph, KbParagraphColumn } from './kb-paragraph.tsx';
import {
  KbGroupHeader,
  KbHead,
  KbHomeLink,
  KbLabel,
  KbLead,
  KbListRow,
  KbMethodBadge,
  KbNote,
  KbTitle,
} from './kb-parts.tsx';
import { useKbLanguage, useKbWays } from './kb-ways.ts';
import { splitParenthetical, splitTitle } from './kb-words.ts';
import styles from './knowledge.module.css';
import { Unfolding } from './unfolding.ts';

interface KbChapterViewProps {
  readonly chapter: KbChapter;
  /** The essay, group or question to begin at. */
  readonly anchor?: string | undefined;
}

export function KbChapterView({ chapter, anchor }: KbChapterViewProps) {
  // The head serves as the page's title, and in the bar too if the chapter has no short name; the
  // tail goes below it as a note and is left out if empty.
  const [head, tail] = splitTitle(chapter.title);
  return (
    <KbPageScaffold title={chapter.short || head} contentId={anchor ?? chapter.id} anchor={anchor}>
      <FadeSlideIn>
        <KbHead>
          {chapter.no && <KbLabel>{chapter.no}</KbLabel>}
          <KbTitle>{head}</KbTitle>
          {tail && <KbNote size={14.5}>{tail}</KbNote>}
          <KbLead runs={chapter.intro ?? []} />
        </KbHead>
      </FadeSlideIn>
      <ChapterContent chapter={chapter} anchor={anchor} />
      <KbHomeLink />
    </KbPageScaffold>
  );
}

/**
 * Chooses the form by `kind`, which also tells the compiler whether the chapter has `items` or
 * `groups`. The parts count their fade from 1, as the heading above them comes first and is given
 * no index. Essays, glossary groups and questions carry a `data-anchor`; rows of methods and
 * single terms don't, so an anchor that names one of those leaves the page at its top.
 */
function ChapterContent({ chapter, anchor }: KbChapterViewProps) {
  switch (chapter.kind) {
    case 'prose':
      return chapter.items.map((item, place) => (
        <FadeSlideIn key={item.id} index={place + 1}>
          <KbProseItemView item={item} />
        </FadeSlideIn>
      ));
    case 'methods':
      return (
        <ul className={styles.list}>
          {chapter.items.map((method, place) => (
            <li key={method.id}>
              <FadeSlideIn index={place + 1}>
                <KbMethodRow method={method} />
              </FadeSlideIn>
            </li>
          ))}
        </ul>
      );
    case 'glossary':
      return chapter.groups.map((group, place) => (
        <FadeSlideIn key={group.id} index={place + 1}>
          <KbGroup group={group} />
        </FadeSlideIn>
      ));
    case 'faq':
      // The anchor is compared here as well as in the scaffold, since gliding to a question would
      // not open its answer.
      return (
        <>
          <ul className={styles.questions}>
            {chapter.items.map((item, place) => (
              <li key={item.id}>
                <FadeSlideIn index={place + 1}>
                  <KbFaqItemView item={item} startsOpen={item.id === anchor} />
                </FadeSlideIn>
              </li>
            ))}
          </ul>
          <div className={styles.endOfQuestions} />
        </>
      );
  }
}

/**
 * The section carries the item's id as `data-anchor`, which `useAnchor` in the scaffold looks for;
 * without it a link to this essay would open the chapter at its top.
 */
function KbProseItemView({ item }: { readonly item: KbProseItem }) {
  const type = useType();
  const language = useKbLanguage();
  return (
    <section className={styles.essay} data-anchor={item.id} data-testid={`kb-item-${item.id}`}>
      <p className={styles.essayNumber} style={type.serif(15, { height: 1.3 })} {...language}>
        {item.no}
      </p>
      <h2
        className={styles.title}
        style={type.display(22, { height: 1.35, em: 0.06 })}
        {...language}
      >
        {item.title}
      </h2>
      <KbParagraphColumn body={item.body} style={type.plain(16, { height: 1.9, em: 0.02 })} />
    </section>
  );
}

/**
 * The row opens by `method.id`, but the badge goes by `method.key`. For a key without a label in
 * the app the badge draws nothing, and the row still shows the name, alias and scenes from the
 * document.
 */
function KbMethodRow({ method }: { readonly method: KbMethod }) {
  const type = useType();
  const { open } = useKbWays();
  return (
    <KbListRow size="middle" testId={`kb-item-${method.id}`} onTap={() => open(method.id)}>
      <span className={styles.method}>
        <KbMethodBadge method={method.key} size={44} />
        <span className={styles.methodWords}>
          <span className={styles.named}>
            <span
              style={atMost('10cqi', type.display(19, { height: 1.4, em: 0.06 }))}
              {...useKbLanguage()}
            >
              {method.name}
            </span>
            {method.alias && <KbNote size={12.5}>{method.alias}</KbNote>}
          </span>
          {method.scenes.length > 0 && (
            <KbParagraph
              runs={method.scenes}
              className={styles.quiet}
              style={type.plain(13.5, { height: 1.6 })}
            />
          )}
        </span>
      </span>
    </KbListRow>
  );
}

function KbGroup({ group }: { readonly group: KbGlossaryGroup }) {
  const type = useType();
  const { open } = useKbWays();
  // Read once for the whole group: a hook may not be called inside the `map` below, where the
  // number of calls would follow the number of terms.
  const language = useKbLanguage();
  return (
    <section className={styles.group} data-anchor={group.id}>
      <KbGroupHeader title={group.title} subtitle={group.subtitle} />
      <ul className={styles.list}>
        {group.terms.map((entry) => {
          const [name, other] = splitParenthetical(entry.headword);
          return (
            <li key={entry.id}>
              <KbListRow size="small" testId={`kb-item-${entry.id}`} onTap={() => open(entry.id)}>
                <span className={styles.named}>
                  <span
                    style={atMost('10cqi', type.display(17, { height: 1.5, em: 0.05 }))}
                    {...language}
                  >
                    {name}
                  </span>
                  {other && <KbNote size={12.5}>{other}</KbNote>}
                </span>
              </KbListRow>
            </li>
          );
        })}
      </ul>
    </section>
  );
}

interface KbFaqItemViewProps {
  readonly item: KbFaqItem;
  /**
   * Counts only when the question is first mounted, as the starting value of its state; a later
   * change neither opens nor closes it.
   */
  readonly startsOpen: boolean;
}

/** A question that opens its answer below it. */
function KbFaqItemView({ item, startsOpen }: KbFaqItemViewProps) {
  const type = useType();
  const { sound } = useServices();
  const [isOpen, setOpen] = useState(startsOpen);
  const answer = useRef<HTMLDivElement>(null);
  // Holds one `Unfolding` for the life of the question, in a ref because replacing it must not
  // render anything.
  const unfolding = useRef<Unfolding>(undefined);
  // Runs before the browser paints, and before the scaffold's own effect measures where the anchor
  // stands.
  useLayoutEffect(() => {
    const part = answer.current!;
    // Made on the first run only, with the state the question starts in; later runs keep it and
    // just call `turn`. `closest` has to find the content column of `KbPageScaffold`, so a
    // question can't stand outside such a page.
    unfolding.current ??= new Unfolding(part, part.closest<HTMLElement>(kbContent)!, isOpen);
    unfolding.current.turn(isOpen);
  }, [isOpen]);
  // Ties the question to its answer for `aria-controls`. The answer stays in the page while
  // closed, so the id has a target, and `inert` keeps focus and screen readers out of it.
  const answerId = useId();
  return (
    <div data-anchor={item.id}>
      <Pressable
        className={styles.question}
        style={atMost('10cqi', type.display(17, { height: 1.5, em: 0.05 }))}
        aria-expanded={isOpen}
        aria-controls={answerId}
        testId={`kb-item-${item.id}`}
        onTap={() => {
          sound.selectionHaptic();
          setOpen(!isOpen);
        }}
      >
        <span {...useKbLanguage()}>{item.q}</span>
        <TurningChevron turn={isOpen ? 0.5 : 0} />
      </Pressable>
      <div ref={answer} id={answerId} inert={!isOpen}>
        <div className={styles.answerClip}>
          <div className={styles.answerText}>
            {item.callout ? (
              <CalloutCard body={item.a} />
            ) : (
              <KbParagraphColumn body={item.a} style={type.plain(15.5, { height: 1.85 })} />
            )}
          </div>
        </div>
      </div>
    </div>
  );
}
