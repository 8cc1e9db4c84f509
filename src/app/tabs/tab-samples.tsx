import { tabRevisions } from '#services/revisions.ts';
import type { TabName } from '#services/tabs.ts';
import { useValue } from '#ui/use-value.ts';

/** Long enough to scroll, with what one needs to try the shell. */
export default function TabSamples({ name }: { readonly name: TabName }) {
  const revision = useValue(tabRevisions[name]);
  return (
    <>
      <p>Loaded {revision + 1} times</p>
      <ol>
        {Array.from({ length: 60 }, (_, line) => (
          <li key={line}>Line {line + 1}</li>
        ))}
      </ol>
    </>
  );
}
