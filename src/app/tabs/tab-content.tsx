import { useServices } from '#services/use-services.ts';
import { PageFiles } from '#ui/pages/page-files.tsx';
import { startAnewAt } from '../links/start-anew-at.tsx';
import type { Tab } from './tabs.ts';

/** A main page as soon as its files are there. */
export function TabContent({ tab: { name, load } }: { readonly tab: Tab }) {
  const { platform } = useServices();
  return (
    <PageFiles name={name} load={load} startAnew={() => void startAnewAt(undefined, platform)} />
  );
}
