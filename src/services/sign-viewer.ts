import { ValueNotifier } from '#base/notifier.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { playRiseCue } from '#ui/sound/play-cues.ts';
import { sharedSound } from '#ui/sound/sound-service.ts';
import { openRoute } from './routes.ts';
import type { SignViewerOptions } from './sign-viewer-args.ts';

/** The sign that is open in the viewer. */
export const viewedSignId = new ValueNotifier<string | undefined>(undefined);

/**
 * Marks the element that stands for a sign on a page, `<div {...signSlip(sign.id)}>`: its card
 * rises from there and comes back to wherever the element is by then. An element without content
 * only says where.
 */
export const signSlip = (signId: string) => ({ 'data-sign-slip': signId }) as const;

type PageTo = (signId: string) => boolean;

const viewers: PageTo[] = [];

/** An open viewer says here how it is led to one of its signs; gives the call that ends it. */
export function addViewer(pageTo: PageTo): () => void {
  viewers.push(pageTo);
  return () => {
    viewers.splice(viewers.indexOf(pageTo), 1);
  };
}

/** Leads the topmost viewer to a sign; false when it holds no such sign. */
export const pageViewerTo: PageTo = (signId) => viewers.at(-1)?.(signId) ?? false;

/** Opens a sign as a card over the present page; completes once it is closed. */
export async function openSignViewer(
  sign: SignResult,
  options: SignViewerOptions = {},
): Promise<void> {
  playRiseCue(sharedSound, { haptic: false });
  await openRoute('signViewer', { ...options, sign });
}
