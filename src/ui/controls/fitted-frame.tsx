import { createContext, type ReactNode, useState } from 'react';

/** Half the height of a capital, by which smaller letters are raised to the middle of their line. */
const halfCapital = 0.35;

export function setShare(text: HTMLElement, share: number): void {
  text.style.fontSize = share === 1 ? '' : `${share}em`;
  text.style.verticalAlign = share === 1 ? '' : `${(1 / share - 1) * halfCapital}em`;
}

/** Texts of one size: each says how far it has to shrink, and all shrink as far as the longest. */
export class FittedTexts {
  readonly #shares = new Map<HTMLElement, number>();
  #common = 1;

  settle(text: HTMLElement, share: number): void {
    this.#shares.set(text, share);
    setShare(text, this.#common);
    this.#shrinkAlike();
  }

  leave(text: HTMLElement): void {
    this.#shares.delete(text);
    this.#shrinkAlike();
  }

  #shrinkAlike(): void {
    const common = Math.min(1, ...this.#shares.values());
    if (common === this.#common) return;
    this.#common = common;
    for (const text of this.#shares.keys()) setShare(text, common);
  }
}

export const FittedFrameContext = createContext<FittedTexts | undefined>(undefined);

/** Gives all fitted texts within it the size of the one that has the least room. */
export function FittedFrame({ children }: { readonly children: ReactNode }) {
  const [texts] = useState(() => new FittedTexts());
  return <FittedFrameContext value={texts}>{children}</FittedFrameContext>;
}
