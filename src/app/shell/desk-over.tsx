import { type ComponentType, useEffect, useState } from 'react';
import { loadedPart, loadPart } from '#platform/load-part.ts';
import { usePostureReport } from '#ui/layout/use-device-layout.tsx';

interface DeskPage {
  readonly default: ComponentType;
}

const loadDesk = (): Promise<DeskPage> => import('#faces/desk/standby-desk.page.tsx');

/** The standby desk, for phones that fold: no other ever fetches it. */
export function DeskOver() {
  const { duo, hinge } = usePostureReport();
  const [desk, setDesk] = useState(() => loadedPart(loadDesk));
  // What didn't come is fetched again when the phone is folded anew.
  // biome-ignore lint/correctness/useExhaustiveDependencies: a reason to try once more
  useEffect(() => {
    if (!duo.isDuo) return;
    loadPart(loadDesk).then(setDesk, (error) => {
      console.warn('The standby desk did not load:', error);
    });
  }, [duo.isDuo, hinge]);
  return duo.isDuo && desk ? <desk.default /> : null;
}
