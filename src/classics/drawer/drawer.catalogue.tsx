/*
 * A catalogue page for trying the drawer by hand, and the one that the drawer's benchmark opens.
 * It casts a fixed sign, shows its paper, and offers buttons that open the drawer at a line's
 * passage. The paper comes back through its ref into state, so that the way back from the drawer
 * can point to the line.
 */
import { useState } from 'react';
import { type OpenPaper, SignPaperView } from '#reading/paper/sign-paper-view.tsx';
import { openClassicsDrawer } from '#services/classics-reader.ts';
import { useServices } from '#services/use-services.ts';
import { castingRequest } from '#signs/engine/casting-request.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import { SampleButton, Samples } from '#ui/catalogue/sample.tsx';
import type { CataloguePage } from '#ui/catalogue-page.ts';

const lines = [1, 2, 3, 4, 5, 6];

/** A paper whose answers quote each line of its hexagram, and one of another. */
function DrawerPage() {
  const { platform } = useServices();
  const [paper, setPaper] = useState<OpenPaper>();
  // Computed once in the initializer: setting the paper renders the page again, and the sign must
  // stay the same with its instant.
  const [sign] = useState(() => {
    const instantMs = platform.clock.now();
    const tzOffsetMinutes = platform.zone.offsetMinutesAt(instantMs);
    const zone = { tzOffsetMinutes, tzLabel: platform.zone.id, homeTimezone: platform.zone.id };
    // Counted from the bottom, with 7 and 9 solid and 8 broken, three solid lines lie under three
    // broken ones: 泰, hexagram 11, which the anchors below name. The 9 makes the first line a
    // changing one.
    const coins = [9, 7, 7, 8, 8, 8];
    return SignEngine.compute(castingRequest({ ...zone, instantMs, methodKind: 'coins', coins }));
  });
  return (
    <SignPaperView
      sign={sign}
      paperRef={setPaper}
      answers={
        <Samples title="Citations">
          {lines.map((line) => (
            <SampleButton
              key={line}
              onTap={() =>
                void openClassicsDrawer({
                  anchor: `zhouyi.hex.11.yao.${line}`,
                  title: `泰 · Line ${line}`,
                  // Does nothing as long as the paper hasn't been handed over.
                  backToSign: () => paper?.showLine(line),
                })
              }
            >
              {`泰, line ${line}`}
            </SampleButton>
          ))}
          <SampleButton
            onTap={() =>
              void openClassicsDrawer({ anchor: 'zhouyi.hex.12.yao.1', title: '否 · Line 1' })
            }
          >
            否, line 1
          </SampleButton>
        </Samples>
      }
    />
  );
}

/**
 * The benchmark finds this page by its id and the button by its label, so both have to change
 * together with it.
 */
export default {
  id: 'drawer',
  title: 'Drawer of the old texts',
  Component: DrawerPage,
} satisfies CataloguePage;
