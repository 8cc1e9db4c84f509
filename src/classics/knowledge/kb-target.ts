/*
 * Turns ids into places in a knowledge document and back. `locate` goes through the chapters in
 * order and gives a target that holds the chapter and, where needed, a group and an index, and
 * `kbTargetId` leads from there back to the id. Targets point into the document they were found
 * in, so an index may mean something else once the document changes.
 */
import type {
  KbChapter,
  KbDocument,
  KbGlossaryChapter,
  KbGlossaryGroup,
  KbMethodsChapter,
} from '#backend/packs/knowledge-pack.ts';
import type { ScreenId } from '#ui/pages/screen-id.ts';

/** A place in a document. Pages hand on its id alone and look it up when they are drawn. */
export type KbTarget =
  | { readonly kind: 'home' }
  | { readonly kind: 'chapter'; readonly chapter: KbChapter; readonly anchor?: string }
  | { readonly kind: 'topic'; readonly chapter: KbMethodsChapter; readonly index: number }
  | {
      readonly kind: 'entry';
      readonly chapter: KbGlossaryChapter;
      readonly group: KbGlossaryGroup;
      readonly index: number;
    };

const home: KbTarget = { kind: 'home' };

function locateIn(chapter: KbChapter, id: string): KbTarget | undefined {
  if (chapter.id === id) return { kind: 'chapter', chapter };
  if (chapter.kind === 'methods') {
    const index = chapter.items.findIndex((method) => method.id === id);
    return index < 0 ? undefined : { kind: 'topic', chapter, index };
  }
  // Prose and questions have no page of their own: their chapter opens with the item as its
  // anchor.
  if (chapter.kind !== 'glossary') {
    const has = chapter.items.some((item: { readonly id: string }) => item.id === id);
    return has ? { kind: 'chapter', chapter, anchor: id } : undefined;
  }
  for (const group of chapter.groups) {
    // A group is a spot within its chapter, while a term gets a page of its own.
    if (group.id === id) return { kind: 'chapter', chapter, anchor: id };
    const index = group.terms.findIndex((entry) => entry.id === id);
    if (index >= 0) return { kind: 'entry', chapter, group, index };
  }
  return undefined;
}

/** What has the id in the document, or else its home. */
export function locate({ chapters }: KbDocument, id: string | undefined): KbTarget {
  // An empty id counts as none, so it can't match a chapter that was read without an id.
  if (!id) return home;
  for (const chapter of chapters) {
    const found = locateIn(chapter, id);
    if (found) return found;
  }
  return home;
}

export function kbTargetId(target: KbTarget): string | undefined {
  switch (target.kind) {
    case 'home':
      return undefined;
    case 'chapter':
      // The anchor goes first so that the id survives the round trip: the id of a group gives that
      // id again, not its chapter's.
      return target.anchor ?? target.chapter.id;
    case 'topic':
      return target.chapter.items[target.index]!.id;
    case 'entry':
      return target.group.terms[target.index]!.id;
  }
}

/** Beside the tree there is no home: the first way to cast opens in its place. */
export function resolveWideTarget({ chapters }: KbDocument, target: KbTarget): KbTarget {
  if (target.kind !== 'home') return target;
  // Passes over chapters without methods, because index 0 must exist: `kbTargetId` reads it
  // unchecked.
  const methods = chapters.find(({ kind, ...chapter }) => {
    return kind === 'methods' && (chapter as KbMethodsChapter).items.length > 0;
  }) as KbMethodsChapter | undefined;
  if (methods) return { kind: 'topic', chapter: methods, index: 0 };
  const [chapter] = chapters;
  // A document without chapters has nothing to put in place of the home, so it stays.
  return chapter ? { kind: 'chapter', chapter } : target;
}

const screens: Readonly<Record<KbTarget['kind'], ScreenId>> = {
  home: 'kbHome',
  chapter: 'kbChapter',
  topic: 'kbTopic',
  entry: 'kbEntry',
};
export const kbScreenIdOf = ({ kind }: KbTarget): ScreenId => screens[kind];
