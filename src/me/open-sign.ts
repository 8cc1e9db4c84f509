import { openSignViewer } from '#services/sign-viewer.ts';
import type { SignViewerOptions } from '#services/sign-viewer-args.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';

type Request = Pick<SignViewerOptions, 'opensNote' | 'addsPhoto' | 'asks'>;

/** Shows the back of a sign's card, where its notes and photos are, or what was asked about it. */
export const openSignFromMe = (sign: SignResult, request: Request = {}): void =>
  void openSignViewer(sign, {
    source: 'me',
    flies: false,
    face: request.asks ? 'front' : 'back',
    ...request,
  });
