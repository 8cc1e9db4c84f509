/**
 * A few short texts that the first frame needs before any store is open, so they are read at once.
 * Reading throws where the browser keeps site data from us.
 */
export interface StartupTexts {
  read(name: string): string | undefined;
  /** Whether the text was kept. */
  write(name: string, text: string): boolean;
}

export const browserStartupTexts: StartupTexts = {
  read: (name) => localStorage.getItem(name) ?? undefined,
  write(name, text) {
    try {
      localStorage.setItem(name, text);
      return true;
    } catch {
      return false;
    }
  },
};

/** Texts that live as long as the page. */
export function memoryStartupTexts(): StartupTexts {
  const texts = new Map<string, string>();
  return {
    read: (name) => texts.get(name),
    write(name, text) {
      texts.set(name, text);
      return true;
    },
  };
}
