/*
 * A catalogue page for trying the sign viewer by hand. Its buttons and slips work on one list: the
 * signs on the shelf, or the examples when the shelf is empty. One button casts a new sign
 * instead, stores it and opens it on its own with its reveal.
 */
import { openSignViewer, signSlip } from '#services/sign-viewer.ts';
import type { SignViewerOptions } from '#services/sign-viewer-args.ts';
import { useReadings } from '#services/use-readings.ts';
import { useServices } from '#services/use-services.ts';
import { castingRequest } from '#signs/engine/casting-request.ts';
import { exampleSigns } from '#signs/engine/example-signs.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { SampleButton } from '#ui/catalogue/sample.tsx';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import styles from './card.catalogue.module.css';

/** Slips to open signs from, and everything that the viewer can be opened with. */
function SignViewerPage() {
  const { platform } = useServices();
  const own = useReadings();
  const signs = own.shelfSigns.length > 0 ? own.shelfSigns : exampleSigns(platform.zone);

  async function castAndOpen(): Promise<void> {
    const zone = { tzLabel: platform.zone.id, homeTimezone: platform.zone.id };
    const instantMs = platform.clock.now();
    // The offset is asked for at that very instant, since a zone with summer time has more than
    // one.
    const tzOffsetMinutes = platform.zone.offsetMinutesAt(instantMs);
    const coins = [6, 7, 8, 9, 7, 8];
    const request = { ...zone, instantMs, tzOffsetMinutes, methodKind: 'coins', coins };
    const sign = SignEngine.compute(castingRequest(request));
    // Awaited first, so the viewer opens after the sign has been put among the readings; if that
    // fails, nothing opens.
    await own.restoreSignEntry(sign);
    await openSignViewer(sign, { revealPlay: 'first' });
  }

  // Makes a tap handler and opens nothing by itself. An empty list leaves the first sign
  // undefined, and the tap then does nothing. The options are spread last and so win over the list
  // and source given here. The viewer gets the whole list, though the page shows at most 40 slips.
  const open = (sign: SignResult | undefined, options: SignViewerOptions) => () => {
    if (sign) void openSignViewer(sign, { signs, source: 'shelf', ...options });
  };
  const [first] = signs;
  return (
    <main className={styles.page}>
      <div className={styles.switches}>
        <SampleButton onTap={() => void castAndOpen()}>Cast by coins, and open</SampleButton>
        <SampleButton onTap={open(first, { face: 'back' })}>On its back</SampleButton>
        <SampleButton onTap={open(first, { opensNote: true })}>To write a note</SampleButton>
        <SampleButton onTap={open(first, { addsPhoto: true })}>To add a photo</SampleButton>
        <SampleButton onTap={open(first, { asks: {} })}>To ask about it</SampleButton>
        <SampleButton onTap={open(first, { flies: false })}>Without a flight</SampleButton>
      </div>
      <div className={styles.slips}>
        {signs.slice(0, 40).map((sign) => (
          <button
            key={sign.id}
            type="button"
            className={styles.slip}
            data-testid="open-viewer"
            {...signSlip(sign.id)}
            onClick={open(sign, {})}
          >
            {sign.content.transition}
          </button>
        ))}
      </div>
    </main>
  );
}

export default {
  id: 'sign-viewer',
  title: 'Sign viewer',
  Component: SignViewerPage,
} satisfies CataloguePage;
