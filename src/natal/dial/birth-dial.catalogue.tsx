/*
 * Shows one birth on two dials side by side, in the page layout and in the sheet layout, with a
 * list to pick the birth from. Each dial gets its own clock from `useBirthDial`, and its sliders,
 * glow and caption lines all take that same clock, so they show one common state. The picked name
 * is also the React key around both dials, so another choice mounts them anew with fresh state.
 */
import { useEffect, useRef, useState } from 'react';
import { type NatalEntry, natalEntry } from '#store/birth/natal-entry.ts';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { cssColor } from '#ui/color/color.ts';
import { withOpacity } from '#ui/color/rgb-triple.ts';
import { SkyGlow } from '../sky/sky-glow.tsx';
import styles from './birth-dial.catalogue.module.css';
import { CaptionLine } from './caption-line.tsx';
import { type BirthDialLayout, pageDialLayout, sheetDialLayout } from './dial-layout.ts';
import { PlateSlider, SkySlider, YearSlider } from './dial-sliders.tsx';
import { useBirthDial } from './use-birth-dial.ts';

/**
 * `fields` is spread last, so a case can replace the usual year, as the one of 2001 does.
 */
const birth = (fields: Partial<NatalEntry>) => natalEntry({ year: 1990, updatedAt: 0, ...fields });

/**
 * The keys serve as option texts and as lookup names. Hour 0 is midnight, a known hour, unlike a
 * birth without `hour`.
 */
const births: Readonly<Record<string, NatalEntry | undefined>> = {
  None: undefined,
  'Year alone': birth({}),
  'To the day': birth({ month: 5, day: 12 }),
  'In the morning': birth({ month: 5, day: 12, hour: 8 }),
  'At night': birth({ year: 2001, month: 12, day: 30, hour: 0 }),
  'In a leap month': birth({ year: 2020, month: 6, day: 1, hour: 18 }),
};

interface DialProps {
  readonly layout: BirthDialLayout;
  readonly entry: NatalEntry | undefined;
}

function Dial({ layout, entry }: DialProps) {
  const clock = useBirthDial(layout, entry);
  const ref = useRef<HTMLDivElement>(null);
  const { width, sky, years } = layout;
  const skyBottom = sky.top + sky.height;
  // Computed once, so the plate gets the same object on each render; a `layout` that changed later
  // would not move it. The 66 pixels under the sky leave room for the captions, which begin 8
  // pixels below it.
  const [plateArea] = useState(() => {
    const top = skyBottom + 66;
    return { left: 0, top, width, height: years.top - top };
  });
  // At most three device pixels for each CSS pixel: a ratio of 2 stays, 4 becomes 3.
  const sharpness = Math.min(3, devicePixelRatio);
  // Writes the colour straight to the element, so a new frame needs no render of `Dial`. The first
  // call colours it without waiting for a frame, and needs `clock.dial.frame` to be there already.
  // What `listen` returns is the effect's cleanup.
  useEffect(() => {
    const tint = () => {
      ref.current!.style.backgroundColor = cssColor(withOpacity(clock.dial.frame!.background, 1));
    };
    tint();
    return clock.frames.listen(tint);
  }, [clock]);
  return (
    <div ref={ref} className={styles.dial} style={{ width, height: years.bottom + 16 }}>
      <div className={styles.part} style={{ top: plateArea.top }}>
        <PlateSlider
          clock={clock}
          testId="dial-plate"
          sharpness={sharpness}
          area={plateArea}
          sideRoom={0}
        />
      </div>
      {layout === pageDialLayout && <SkyGlow clock={clock} sharpness={sharpness} />}
      <div className={styles.part} style={{ top: sky.top, left: sky.left }}>
        <SkySlider clock={clock} testId="dial-sky" sharpness={sharpness} />
      </div>
      <div className={styles.captions} style={{ top: skyBottom + 8 }}>
        <CaptionLine clock={clock} place={0} size={22} largest={30} height={1.3} em={0.04} />
        <CaptionLine clock={clock} place={1} size={14} largest={20} height={1.4} em={0.08} />
      </div>
      <div className={styles.part} style={{ top: years.top }}>
        <YearSlider clock={clock} testId="dial-years" sharpness={sharpness} />
      </div>
    </div>
  );
}

/** The dial as on the edit page and as in the sheet. */
function BirthDialPage() {
  // Has to be a key of `births`.
  const [name, setName] = useState('In the morning');
  return (
    <main className={styles.page}>
      <select value={name} aria-label="Birth" onChange={(event) => setName(event.target.value)}>
        {Object.keys(births).map((each) => (
          <option key={each}>{each}</option>
        ))}
      </select>
      <div key={name} className={styles.dials}>
        <Dial layout={pageDialLayout} entry={births[name]} />
        <Dial layout={sheetDialLayout} entry={births[name]} />
      </div>
    </main>
  );
}

export default {
  id: 'birth-dial',
  title: 'Birth dial',
  Component: BirthDialPage,
} satisfies CataloguePage;
