import { useSyncExternalStore } from 'react';

function listen(changed: () => void): () => void {
  const observer = new MutationObserver(changed);
  observer.observe(document.documentElement, { attributeFilter: ['dir'] });
  return () => observer.disconnect();
}

const isRightToLeft = (): boolean => document.documentElement.dir === 'rtl';

/** For what is placed by numbers; style sheets turn around by themselves. */
export const useIsRightToLeft = (): boolean => useSyncExternalStore(listen, isRightToLeft);
