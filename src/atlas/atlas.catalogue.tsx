/*
 * Offers a catalogue page with buttons that open the atlas at many places through the same
 * services as the app, and with two study blocks shown in place. The day field at its top replaces
 * the app's clock, so what is opened afterwards is drawn for the chosen day. The study blocks keep
 * their own choice of hexagram and pair in local state.
 */
import { useState } from 'react';
import { openAtlasPage } from '#services/atlas.ts';
import type { NatalFocus } from '#services/atlas-args.ts';
import { openRoute } from '#services/routes.ts';
import { useServices } from '#services/use-services.ts';
import { SampleButton, Samples } from '#ui/catalogue/sample.tsx';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { SettingsPage } from '#ui/controls/settings/settings-page.tsx';
import { HexagramStudyBlock } from './study/hexagram-study-block.tsx';
import { NatalStudyBlock } from './study/natal-study-block.tsx';
import { useDay } from './use-day.ts';

/**
 * A branch is counted from 0, so 丑, the second, has index 1; a star goes by its own number, so 五黄
 * has index 5.
 */
const focuses: readonly (readonly [string, NatalFocus])[] = [
  ['路旁土', { kind: 'nayin', index: 3 }],
  ['丑', { kind: 'branch', index: 1 }],
  ['一白', { kind: 'star', index: 1 }],
  ['五黄', { kind: 'star', index: 5 }],
];

/** For the whole app, until it is loaded again. */
function DayField() {
  const { platform, readings } = useServices();
  return (
    <label>
      Noon of the day{' '}
      <input
        type="date"
        onChange={({ currentTarget: { valueAsNumber } }) => {
          // How far the chosen day lies from now; 43,200,000 ms are the twelve hours from its
          // start to noon. A cleared field gives NaN here.
          const aheadMs = valueAsNumber + 43_200_000 - Date.now();
          // Adds the distance to the running time at each call, so the clock goes on ticking from
          // the chosen moment. For NaN the distance becomes 0, which brings back the real time.
          platform.clock.now = () => Date.now() + (aheadMs || 0);
          // Exchanging the function alone would tell no listener that the day is another.
          readings.changes.notify();
        }}
      />
    </label>
  );
}

/**
 * Every page of the atlas, as the rest of the app opens it. The pages "Birth and natal page" and
 * "Shelf" keep a birth and signs for it.
 */
function AtlasPages() {
  // Terms are counted from 0 but labelled from 1: the button "4" opens term 3, as does "Pentads of
  // 4".
  return (
    <SettingsPage title="Atlas">
      <Samples title="Day">
        <DayField />
      </Samples>
      <Samples title="Volumes">
        <SampleButton onTap={() => void openAtlasPage()}>As it was left</SampleButton>
        <SampleButton onTap={() => void openAtlasPage({ volume: 'hexagrams' })}>
          Hexagrams
        </SampleButton>
        <SampleButton onTap={() => void openAtlasPage({ volume: 'terms' })}>Terms</SampleButton>
        <SampleButton onTap={() => void openAtlasPage({ volume: 'natal' })}>Pairs</SampleButton>
      </Samples>
      <Samples title="Hexagrams">
        {[1, 11, 12, 29, 58].map((number) => (
          <SampleButton key={number} onTap={() => void openRoute('atlasHexagram', { number })}>
            {`${number}`}
          </SampleButton>
        ))}
        <SampleButton
          onTap={() => void openRoute('atlasHexagram', { number: 1, section: 'relations' })}
        >
          Relations of 1
        </SampleButton>
      </Samples>
      <Samples title="Terms">
        {[0, 3, 4, 9, 23].map((term) => (
          <SampleButton key={term} onTap={() => void openRoute('atlasTerm', { term })}>
            {`${term + 1}`}
          </SampleButton>
        ))}
        <SampleButton onTap={() => void openRoute('atlasTerm', { term: 3, section: 'pentads' })}>
          Pentads of 4
        </SampleButton>
      </Samples>
      <Samples title="Years">
        {focuses.map(([name, focus]) => (
          <SampleButton key={name} onTap={() => void openRoute('atlasNatal', { focus })}>
            {name}
          </SampleButton>
        ))}
      </Samples>
      <Studies />
    </SettingsPage>
  );
}

function Studies() {
  const day = useDay();
  // Also the key of the hexagram block: a tap on a relation, say from 11 to 12, mounts a new block
  // with fresh state. The pair block has no key and lives on when its pair changes.
  const [number, setNumber] = useState(11);
  const [pair, setPair] = useState(6);
  return (
    <>
      <HexagramStudyBlock key={number} {...{ number, day }} onRelation={setNumber} isFirstShow />
      <NatalStudyBlock {...{ pair, day }} onPair={setPair} />
    </>
  );
}

export default { id: 'atlas', title: 'Atlas', Component: AtlasPages } satisfies CataloguePage;
