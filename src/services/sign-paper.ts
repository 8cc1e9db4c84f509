import { ValueNotifier } from '#base/notifier.ts';
import { loadTextSet } from '#l10n/load-text.ts';
import type { LocaleName } from '#l10n/locales.ts';
import type { TextSetName } from '#l10n/text-sets.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { appLayers } from '#ui/pages/layer-stack.ts';
import { playRiseCue } from '#ui/sound/play-cues.ts';
import { sharedSound } from '#ui/sound/sound-service.ts';
import { openRoute, prepareRoute } from './routes.ts';
import type { PaperPlace, SignPaperOptions } from './sign-paper-args.ts';

/** Marks the card of a sign, `<div {...signCard(sign.id)}>`: its paper folds back onto it. */
export const signCard = (signId: string) => ({ 'data-sign-card': signId }) as const;

/** Where the card of a sign is at the moment; the topmost of several. */
export function signCardPlace(signId: string): DOMRect | undefined {
  const cards = document.querySelectorAll(`[data-sign-card="${CSS.escape(signId)}"]`);
  const places = Array.from(cards, (card) => card.getBoundingClientRect());
  return places.findLast(({ width, height }) => width > 0 && height > 0);
}

const paperTexts: readonly TextSetName[] = ['lines', 'positions', 'trend'];

/** Fetches what a paper needs before it is asked for. */
export function prepareSignPaper(localeName: LocaleName): void {
  prepareRoute('signPaper');
  for (const name of paperTexts) loadTextSet(name, localeName).catch(() => {});
}

/** Where on the open paper somebody wants to be led; each call is an object of its own. */
export const calledPlace = new ValueNotifier<PaperPlace | undefined>(undefined);

let paperSignId: string | undefined;

/**
 * Opens the paper on which a sign is read and asked about, or leads to the place on the one that is
 * open or just folding. Completes once it is closed.
 */
export async function openSignPaper(
  sign: SignResult,
  options: SignPaperOptions = {},
): Promise<void> {
  const known = appLayers.layers.findLast(({ options: { name } }) => name === 'signPaper');
  if (known && paperSignId === sign.id && (known.isOpen || known.canReturn)) {
    known.comeBack();
    calledPlace.value = { anchor: options.anchor, messageId: options.messageId };
    return;
  }
  if (known?.isOpen) return;
  paperSignId = sign.id;
  calledPlace.value = undefined;
  playRiseCue(sharedSound, { gainDb: -4, sampleIndex: 1 });
  await openRoute('signPaper', { ...options, sign });
}
