/*
 * A catalogue page for trying out the sharing of a birth's sky. The chosen name picks one of the
 * sample births; Sky builds a dial from it and passes that dial to useBirthShare, which supplies
 * the sheet and the way to open it.
 */
import { useState } from 'react';
import { natalEntry } from '#store/birth/natal-entry.ts';
import { SampleButton } from '#ui/catalogue/sample.tsx';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { pageDialLayout } from '../dial/dial-layout.ts';
import { SkySlider } from '../dial/dial-sliders.tsx';
import { useBirthDial } from '../dial/use-birth-dial.ts';
import styles from './sky-card.catalogue.module.css';
import { useBirthShare } from './use-birth-share.tsx';

/**
 * From a full moment down to a bare year, so that missing parts can be looked at too. Hour 0 is a
 * known hour, unlike an absent one.
 */
const births = {
  'In the morning': natalEntry({ year: 1990, month: 5, day: 12, hour: 8 }),
  'At night': natalEntry({ year: 2001, month: 12, day: 30, hour: 0 }),
  'To the day': natalEntry({ year: 1990, month: 5, day: 12 }),
  'Year alone': natalEntry({ year: 1990 }),
};
type Birth = keyof typeof births;

/** The sky that somebody was born under, and the sheet from which its picture is sent. */
function SkyCardPage() {
  const [birth, setBirth] = useState<Birth>('In the morning');
  return (
    <main className={styles.page}>
      <select value={birth} onChange={({ target }) => setBirth(target.value as Birth)}>
        {Object.keys(births).map((name) => (
          <option key={name}>{name}</option>
        ))}
      </select>
      <Sky key={birth} birth={birth} />
    </main>
  );
}

/**
 * Mounted anew for each birth through its key, so no dial or open sheet is carried over.
 */
function Sky({ birth }: { readonly birth: Birth }) {
  const clock = useBirthDial(pageDialLayout, births[birth]);
  const { isOpen, openShare, sheet } = useBirthShare(clock, {
    fields: { ...births[birth], timezone: 'Asia/Shanghai' },
  });
  // The sheet stands outside the inert part, or it couldn't be used while open.
  return (
    <>
      <div inert={isOpen}>
        <SkySlider clock={clock} testId="sky-card-sky" sharpness={Math.min(3, devicePixelRatio)} />
        <SampleButton onTap={openShare}>Share this sky</SampleButton>
      </div>
      {sheet}
    </>
  );
}

export default {
  id: 'sky-card',
  title: 'Picture of a birth’s sky',
  Component: SkyCardPage,
} satisfies CataloguePage;
