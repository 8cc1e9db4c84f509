import { useEffect } from 'react';
import { addViewer } from '#services/sign-viewer.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';

/** Lets others lead the viewer to one of its signs. */
export function useLedViewer(signs: readonly SignResult[], pageTo: (index: number) => void): void {
  useEffect(
    () =>
      addViewer((signId) => {
        const index = signs.findIndex(({ id }) => id === signId);
        if (index >= 0) pageTo(index);
        return index >= 0;
      }),
    [signs, pageTo],
  );
}
