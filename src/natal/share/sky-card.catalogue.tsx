import { useEffect, useRef, useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { natalEntry } from '#store/birth/natal-entry.ts';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { useSkin } from '#ui/skin/use-skin.ts';
import { pageDialLayout } from '../dial/dial-layout.ts';
import { useBirthDial } from '../dial/use-birth-dial.ts';
import { drawSkyCard } from './sky-share-card.ts';

const births = {
  'In the morning': natalEntry({ year: 1990, month: 5, day: 12, hour: 8 }),
  'At night': natalEntry({ year: 2001, month: 12, day: 30, hour: 0 }),
  'To the day': natalEntry({ year: 1990, month: 5, day: 12 }),
  'Year alone': natalEntry({ year: 1990 }),
};
type Birth = keyof typeof births;

/** The picture of the sky that somebody was born under. */
function SkyCardPage() {
  const [birth, setBirth] = useState<Birth>('In the morning');
  const [hidesYear, setHidesYear] = useState(false);
  return (
    <main>
      <select value={birth} onChange={({ target }) => setBirth(target.value as Birth)}>
        {Object.keys(births).map((name) => (
          <option key={name}>{name}</option>
        ))}
      </select>
      <label>
        <input
          type="checkbox"
          checked={hidesYear}
          onChange={({ target }) => setHidesYear(target.checked)}
        />
        Without the year
      </label>
      <SkyCard key={birth} birth={birth} hidesYear={hidesYear} />
    </main>
  );
}

function SkyCard({ birth, hidesYear }: { readonly birth: Birth; readonly hidesYear: boolean }) {
  const clock = useBirthDial(pageDialLayout, births[birth]);
  const text = useText();
  const skin = useSkin();
  const place = useRef<HTMLDivElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another skin is another picture
  useEffect(() => {
    let isShown = true;
    const { frame } = clock.dial;
    if (frame)
      drawSkyCard({ frame, text, hidesYear }).then((canvas) => {
        canvas.style.inlineSize = '375px';
        canvas.dataset.testid = 'sky-card';
        if (isShown) place.current!.replaceChildren(canvas);
      });
    return () => {
      isShown = false;
    };
  }, [clock, text, hidesYear, skin]);
  return <div ref={place} />;
}

export default {
  id: 'sky-card',
  title: 'Picture of a birth’s sky',
  Component: SkyCardPage,
} satisfies CataloguePage;
