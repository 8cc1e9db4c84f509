import { ValueNotifier } from '#base/notifier.ts';
import type { SignResult } from '#casting/engine/sign-result.ts';
import { playRiseCue } from '#ui/sound/play-cues.ts';
import { sharedSound } from '#ui/sound/sound-service.ts';
import { openRoute } from './routes.ts';

export type SignFace = 'front' | 'back';

/** From where a sign was opened; the usage log takes the same names. */
export type SignSource = 'home' | 'shelf' | 'hall' | 'me' | 'deeplink';

/** How a sign's lines are revealed: at length the first time, shorter after that. */
export type RevealPlay = 'first' | 'subsequent';

export interface SignViewerOptions {
  /** The signs to page through. Without a list it is the shelf's. */
  readonly signs?: readonly SignResult[] | undefined;
  readonly source?: SignSource | undefined;
  /** The card rises from the sign's slip and goes back there; see `signSlip`. */
  readonly flies?: boolean | undefined;
  readonly face?: SignFace | undefined;
  readonly revealPlay?: RevealPlay | undefined;
  /** Opens on the back, with the note ready to be written. */
  readonly opensNote?: boolean | undefined;
  /** Opens on the back, and asks for a photo. */
  readonly addsPhoto?: boolean | undefined;
  /** Runs after every change that the list behind may show. */
  readonly onChanged?: (() => void) | undefined;
}

/** What the page of the viewer is opened with. */
export interface SignViewerArgs extends SignViewerOptions {
  readonly sign: SignResult;
}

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
