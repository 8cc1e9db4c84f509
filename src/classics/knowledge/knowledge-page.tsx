/*
 * Shows a knowledge document at one place, either as a page of its own or, in a wide landscape
 * view, beside the tree. `shownId` is looked up anew on each render, so when another document
 * arrives the place is found by its id and not by an old position. Links within the views call
 * `ways`, which changes `shownId` in the wide layout and otherwise opens or replaces pages.
 */
import { type ReactNode, useEffect, useMemo, useState } from 'react';
import type { LanguagePacks } from '#backend/content/language-packs.ts';
import type { KbDocument } from '#backend/packs/knowledge-pack.ts';
import { useText } from '#l10n/use-text.tsx';
import { openAtlasPage } from '#services/atlas.ts';
import { noteShownAnchor } from '#services/knowledge.ts';
import type { KnowledgeArgs } from '#services/knowledge-args.ts';
import { openRoute } from '#services/routes.ts';
import { useServices } from '#services/use-services.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { AdaptiveSplit } from '#ui/layout/adaptive-split.tsx';
import { useIsWideLandscapeView } from '#ui/layout/use-device-layout.tsx';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { ScreenFrame } from '#ui/pages/screen-frame.tsx';
import { SpokenStatus } from '#ui/text/spoken-status.tsx';
import { KbChapterView } from './kb-chapter-view.tsx';
import { KbGlossaryEntryView } from './kb-entry-view.tsx';
import { KbHomeView } from './kb-home-view.tsx';
import { KbPageScaffold } from './kb-page-scaffold.tsx';
import { KbHead, KbTitle } from './kb-parts.tsx';
import { type KbTarget, kbScreenIdOf, kbTargetId, locate, resolveWideTarget } from './kb-target.ts';
import { KbTopicView } from './kb-topic-view.tsx';
import { KbTree } from './kb-tree.tsx';
import { KbLanguageScope, type KbWays, KbWaysScope } from './kb-ways.ts';
import styles from './knowledge.module.css';
import { type KnowledgeViewState, useKnowledge } from './use-knowledge.ts';

interface KnowledgePageProps extends KnowledgeArgs {
  /** Where the documents come from, if not from the app's own packs. */
  readonly packs?: LanguagePacks<KbDocument>;
}

/** The knowledge base at one of its places. */
export function KnowledgePage(props: KnowledgePageProps) {
  const { anchor, strictAnchor = false, isInside = false } = props;
  const services = useServices();
  const { state, document, hasNewer, retry } = useKnowledge(
    props.packs ?? services.packs.knowledge,
  );
  const layer = useLayer();
  const isWide = useIsWideLandscapeView();
  // `anchor` is only where it starts: in the wide layout the tree and the links move on from it
  // without a new page.
  const [shownId, setShownId] = useState(anchor);
  // Reports each change, because in the wide layout the place shown can differ from the one this
  // page was opened with.
  useEffect(() => {
    if (layer) noteShownAnchor(layer, shownId);
  }, [layer, shownId]);

  // Kept between renders, so that the users of the context aren't redrawn whenever this page is.
  // Whatever the functions read from outside must be among the dependencies, or links would act on
  // an old layout or layer.
  const ways = useMemo((): KbWays => {
    const openPage = (args: KnowledgeArgs, replaces = false) =>
      void openRoute('kb', args, { replaces: replaces ? layer : undefined });
    return {
      open: (id) =>
        isWide ? setShownId(id) : openPage({ anchor: id, isInside: id !== undefined }),
      // Hands on this page's own `isInside`, where `open` sets it for any id. Leafing therefore
      // keeps the home link as it was, while a page opened from a link has none.
      replace: (id) => (isWide ? setShownId(id) : openPage({ anchor: id, isInside }, true)),
      openAtlas: (volume) => void openAtlasPage(volume ? { volume } : {}),
      hasHomeLink: !isWide && !isInside && anchor !== undefined,
    };
  }, [isWide, isInside, anchor, layer]);

  // No hook may come after this return, since React needs the same hooks on every render.
  if (!document) return <NothingYet state={state} retry={retry} />;
  const target = locate(document, shownId);
  // `locate` answers an unknown id with the home. A strict anchor shows this as a text that
  // couldn't be had, and 'offline' is the state that brings the button to try again.
  if (strictAnchor && anchor && target.kind === 'home')
    return <NothingYet state="offline" retry={retry} />;

  // The key mounts a fresh view for each place. Without it, going from one topic to the next in
  // the wide layout would keep the state of the last one.
  const view = (shown: KbTarget) => (
    <ScreenFrame screen={kbScreenIdOf(shown)}>
      <TargetView key={kbTargetId(shown)} target={shown} {...{ document, hasNewer }} />
    </ScreenFrame>
  );
  // The tree gets its selection from this target too, so at the home it marks the topic that is
  // shown instead.
  const wideTarget = resolveWideTarget(document, target);
  return (
    <KbLanguageScope value={document.locale}>
      <KbWaysScope value={ways}>
        {isWide ? (
          <div className={styles.wide}>
            <AdaptiveSplit
              kind="list"
              first={
                <KbTree
                  document={document}
                  selectedId={kbTargetId(wideTarget)}
                  onSelect={setShownId}
                />
              }
              second={view(wideTarget)}
            />
          </div>
        ) : (
          view(target)
        )}
      </KbWaysScope>
    </KbLanguageScope>
  );
}

interface TargetViewProps {
  readonly target: KbTarget;
  readonly document: KbDocument;
  readonly hasNewer: boolean;
}

/**
 * Each kind of target brings just the fields its view needs, so they can be passed on without
 * checks.
 */
function TargetView({ target, document, hasNewer }: TargetViewProps): ReactNode {
  switch (target.kind) {
    case 'home':
      return <KbHomeView document={document} hasNewer={hasNewer} />;
    case 'chapter':
      return <KbChapterView chapter={target.chapter} anchor={target.anchor} />;
    case 'topic':
      return <KbTopicView chapter={target.chapter} index={target.index} />;
    case 'entry':
      return <KbGlossaryEntryView group={target.group} index={target.index} />;
  }
}

interface NothingYetProps {
  readonly state: KnowledgeViewState;
  readonly retry: () => void;
}

/** Bars in place of the text to come, or what it takes to get it. */
function NothingYet({ state, retry }: NothingYetProps) {
  const text = useText();
  const type = useType();
  const isLoading = state === 'loading';
  // Worked out while loading too, but shown only afterwards. Every state other than 'incompatible'
  // gets the words about the network.
  const needed = text(
    state === 'incompatible' ? 'knowledgeReadNeedsUpdate' : 'knowledgeReadNeedsNetwork',
  );
  // The visible message is hidden from screen readers because `SpokenStatus` is given the same
  // words; otherwise they could be read out twice.
  return (
    <KbPageScaffold title={text('compendiumTitle')}>
      <KbHead>
        <KbTitle size={24}>{text('compendiumTitle')}</KbTitle>
        {!isLoading && (
          <p className={styles.lead} style={type.plain(15, { height: 1.9 })} aria-hidden="true">
            {needed}
          </p>
        )}
      </KbHead>
      <SpokenStatus>{isLoading ? undefined : needed}</SpokenStatus>
      {isLoading && <Skeleton />}
      {state === 'offline' && (
        <Pressable className={styles.retry} style={type.plain(14, { weight: 600 })} onTap={retry}>
          {text('tryAgainButton')}
        </Pressable>
      )}
    </KbPageScaffold>
  );
}

/**
 * Four blocks of three bars, which mean nothing to a screen reader and are hidden from it.
 */
const Skeleton = () => (
  <div className={styles.skeleton} aria-hidden="true" data-testid="kb-skeleton">
    {Array.from({ length: 4 }, (_, row) => (
      <div key={row}>
        <span />
        <span />
        <span />
      </div>
    ))}
  </div>
);
