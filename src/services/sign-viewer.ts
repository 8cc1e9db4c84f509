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

/** Opens a sign as a card over the present page; completes once it is closed. */
export async function openSignViewer(
  sign: SignResult,
  options: SignViewerOptions = {},
): Promise<void> {
  playRiseCue(sharedSound, { haptic: false });
  await openRoute('signViewer', { ...options, sign });
}
