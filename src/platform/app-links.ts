/** Addresses that lead to a place in the app, as they come in. */
export interface LinkSource {
  listen(onLink: (address: string) => void): () => void;
}

/** Links that people follow from elsewhere, and the address bar. */
export interface AppLinks extends LinkSource {
  /** Addresses under this one are the app's own. */
  readonly origin: string;
  /** For a link that was carried out: otherwise each reload would repeat it. */
  clearAddress(): void;
}

interface LaunchQueue {
  setConsumer(consumer: (launch: { readonly targetURL?: string }) => void): void;
}

/** An installed app gets links without being loaded anew, where the browser can do that. */
const launchQueue = (): LaunchQueue | undefined =>
  (globalThis as { readonly launchQueue?: LaunchQueue }).launchQueue;

const namesPlace = (address: string): boolean => new URL(address).pathname !== '/';

export const browserLinks: AppLinks = {
  get origin() {
    return location.origin;
  },
  listen(onLink) {
    let isWanted = true;
    let openedBy: string | undefined = location.href;
    const tell = (address: string) => {
      if (isWanted && namesPlace(address)) onLink(address);
    };
    tell(openedBy);
    launchQueue()?.setConsumer(({ targetURL }) => {
      // The queue begins with the launch that opened the page.
      if (targetURL && targetURL !== openedBy) tell(targetURL);
      openedBy = undefined;
    });
    return () => {
      isWanted = false;
    };
  },
  clearAddress() {
    if (location.pathname !== '/') history.replaceState(history.state, '', '/');
  },
};
