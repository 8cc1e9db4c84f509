/*
 * A catalogue page that shows sample slips in two widths, without a store behind them. Fixed
 * casting requests are computed into signs once, when the module loads. Each sign is paired by its
 * place with a set of overrides, then goes through the same face, marks and picture steps in both
 * rows.
 */
import { useText } from '#l10n/use-text.tsx';
import { castingRequest } from '#signs/engine/casting-request.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { type SlipFace, slipFaceOf, slipSpokenText } from './slip/slip-face.ts';
import { slipMarks } from './slip/slip-marks.ts';
import { SlipPicture, useSlipLook } from './slip/slip-picture.tsx';
import { SlipSheet, TodaySeal } from './slip/slip-sheet.tsx';
import styles from './slips.catalogue.module.css';

const numbersOf = (upper: number, lower: number, moving: number) => ({
  methodKind: 'observed',
  objectNumber: upper,
  directionTrigram: lower,
  moving,
});

/**
 * Months count from zero in Date.UTC, so 7 is August. The order matters: each place here belongs
 * to the same place in the looks.
 */
const signs = [
  { instantMs: Date.UTC(2025, 7, 5, 1), ...numbersOf(1, 1, 3) },
  { instantMs: Date.UTC(2025, 7, 15, 15, 30), ...numbersOf(3, 4, 2) },
  { instantMs: Date.UTC(2025, 8, 30, 9), ...numbersOf(5, 1, 1) },
  { instantMs: Date.UTC(2025, 10, 20, 20), methodKind: 'coins', coins: [7, 7, 7, 8, 7, 7] },
].map((request) => SignEngine.compute(castingRequest(request)));

const looks: readonly Partial<SlipFace>[] = [
  {},
  { isToday: true, actions: [true, false, false] },
  { isFavorite: true, actions: [true, true, false] },
  { isFavorite: true, askedMark: '问过' },
];

/**
 * Answers no to every question about favourites and actions, so that such states come from the
 * looks alone.
 */
const nothingKept = {
  isSignFavorite: () => false,
  actionCompletion: () => ({ completed: false, completedAtMs: undefined }),
};

function SlipsPage() {
  const text = useText();
  const look = useSlipLook();
  return (
    <main className={styles.page}>
      {[77, 104].map((width) => (
        <div key={width} className={styles.row}>
          {signs.map((sign, place) => {
            // Read from the look before the face is built, because the sheet and the seal need it
            // as well as the face.
            const isToday = looks[place]?.isToday === true;
            const plain = slipFaceOf(sign, { readings: nothingKept, text, isToday });
            // The look is spread last and wins; fields it leaves out keep the value from the sign.
            const face = { ...plain, ...looks[place] };
            // Keeps the proportions of 77 to 188: a width of 104 gives 253.9, rounded to 254.
            const height = Math.round((width * 188) / 77);
            const marks = slipMarks({ width, height }, face, look);
            return (
              <figure
                key={sign.id}
                className={styles.slip}
                title={slipSpokenText(text, sign, face)}
              >
                <SlipSheet isToday={isToday}>
                  <SlipPicture marks={marks} width={width} height={height} />
                </SlipSheet>
                {isToday && <TodaySeal />}
              </figure>
            );
          })}
        </div>
      ))}
    </main>
  );
}

export default {
  id: 'slips',
  title: 'Slips of the shelf',
  Component: SlipsPage,
} satisfies CataloguePage;
