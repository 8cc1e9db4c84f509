import { appLayers, type Layer } from '#ui/pages/layer-stack.ts';
import type { KnowledgeArgs } from './knowledge-args.ts';
import { openRoute } from './routes.ts';

const shownAnchors = new WeakMap<Layer, string | undefined>();

/** An open page of the knowledge base says here what it shows. */
export function noteShownAnchor(page: Layer, anchor: string | undefined): void {
  shownAnchors.set(page, anchor);
}

/** Opens an entry of the knowledge base, or leads the page that is open already to it. */
export async function openKnowledgeBasePage(args: KnowledgeArgs = {}): Promise<void> {
  const open = appLayers.find('kb');
  const isThere = open && (args.anchor === undefined || shownAnchors.get(open) === args.anchor);
  if (isThere) appLayers.backTo(open);
  else await openRoute('kb', args, { replaces: open });
}
