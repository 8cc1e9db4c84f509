import type { SignResult } from '#signs/engine/sign-result.ts';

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
  /** Goes on to the paper, to where one asks about the sign; a message leads there. */
  readonly asks?: { readonly messageId?: string | undefined } | undefined;
  /** Runs after every change that the list behind may show. */
  readonly onChanged?: (() => void) | undefined;
}

/** What the page of the viewer is opened with. */
export interface SignViewerArgs extends SignViewerOptions {
  readonly sign: SignResult;
}
