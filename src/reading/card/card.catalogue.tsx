/*
 * Shows both faces of a card for a hexagram, moving lines, question, note and star that can be
 * chosen by hand. The address gives the first choices and the form changes them from there. A
 * choice leads to a newly computed sign, then to words, then to a layout for each face, which the
 * two painted boxes draw. The layouts are kept until something they depend on changes. The time
 * spent on the front is recorded as a performance measure, which a benchmark reads.
 */
import { useMemo, useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { castingRequest } from '#signs/engine/casting-request.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import { hexagramLines } from '#signs/tables/hexagram-lines.ts';
import { hexagrams } from '#signs/tables/hexagrams.ts';
import { localizedPromptText } from '#signs/words/localized-prompt-text.ts';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { useUiLanguage } from '#ui/controls/use-type.ts';
import { Painted } from '#ui/icons/painted.tsx';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { paragraphGeneration } from '#ui/text/paragraph.ts';
import { useValue } from '#ui/use-value.ts';
import styles from './card.catalogue.module.css';
import { layOutBack, placeBack } from './drawing/back-layout.ts';
import { backWords, frontWords } from './drawing/card-words.ts';
import { layOutFront } from './drawing/front-layout.ts';
import { paintBack } from './drawing/paint-back.ts';
import { paintFront } from './drawing/paint-front.ts';
import { cardSize } from './viewer/full-sign-layout.ts';

/**
 * Fixed, so that the same choices give the same card at any time. Months count from 0, so 2 is
 * March; 01:30 UTC is 09:30 at the offset of 480 minutes used below.
 */
const instantMs = Date.UTC(2026, 2, 5, 1, 30);
const questions = {
  none: '',
  short: '今晚要不要把那件事说出口？',
  long: 'Should I take the offer in the other city, although my parents are getting older and nobody else of the family lives close by? I have until Friday, and everyone whom I ask says something else.',
};
const notes = {
  none: '',
  short: '先喝口水，再回他。',
  long: '想了一晚上，还是先把手头这一件做完，别的等周末再说。走回家的路上月亮很大，忽然觉得没那么急了。',
};

/** Any hexagram with any moving lines, as the coins would give them. */
function signOf(number: number, moving: readonly number[], extra: object) {
  // Seven and nine are solid, eight and six broken; nine and six move. Lines count from 1 but the
  // index from 0: with moving [2, 5], the entries at 1 and 4 become 9 or 6, and the others stay 7
  // or 8.
  const coins = hexagramLines(number).map((isSolid, index) => {
    const moves = moving.includes(index + 1);
    return isSolid ? (moves ? 9 : 7) : moves ? 6 : 8;
  });
  const place = { tzLabel: 'Asia/Shanghai', tzOffsetMinutes: 480 };
  // What is passed as extra is spread last, so it wins over the fields before it.
  const request = castingRequest({ instantMs, ...place, methodKind: 'coins', coins, ...extra });
  return SignEngine.compute(request);
}

/**
 * Keeps the choices as state and derives all else from them while rendering. The faces are laid
 * out in one memo, so both come from the same sign.
 */
function CardPage() {
  const text = useText();
  const language = useUiLanguage();
  const { textScale } = useWindowData();
  const address = new URLSearchParams(location.search);
  const [number, setNumber] = useState(Number(address.get('hexagram') ?? 21));
  const [moving, setMoving] = useState<readonly number[]>(
    (address.get('moving') ?? '2,5').split(',').map(Number).filter(Boolean),
  );
  // The type is narrowed to one key only to please the lookup in the table; at run time any of its
  // keys may stand here. The note below does the same.
  const [question, setQuestion] = useState((address.get('question') ?? 'none') as 'none');
  const [note, setNote] = useState((address.get('note') ?? 'none') as 'none');
  // The parameter counts by being there, whatever its value.
  const [hasStar, setStar] = useState(address.has('star'));

  // Read only as a dependency of the memo: when it changes, both faces are laid out again although
  // no choice has changed.
  const generation = useValue(paragraphGeneration);
  // biome-ignore lint/correctness/useExhaustiveDependencies: late fonts break lines elsewhere
  const { front, back } = useMemo(() => {
    const asked = questions[question];
    // Always cast by coins, since that is how chosen lines can be forced to move.
    const sign = signOf(number, moving, { place: '郊外山径', scene: 'travel', origin: '上海' });
    // For the words alone, the sign passes as one cast by time when there is a question or a star.
    // Hexagram, lines and reading stay those of the coins. Spreading a falsy value adds nothing,
    // so without either the input is left as it was.
    const shown = {
      ...sign,
      input: {
        ...sign.input,
        ...((asked || hasStar) && { rule: 'now/1', methodKind: 'time', question: asked }),
        ...(hasStar && { natalStar: 1 }),
      },
    };
    const common = { language, textScale };
    const actions = sign.content.actions.map((action, index) => ({
      id: action.id,
      text: localizedPromptText(language, action, sign),
      isSealed: index === 0,
    }));
    // What else has changed on this page isn't the card's.
    document.body.getBoundingClientRect();
    // The clock starts after the sign and its actions are ready, so that it covers the front's
    // words and layout but not the engine.
    const startMs = performance.now();
    const front = layOutFront({ ...common, words: frontWords(text, shown), reading: sign.reading });
    // The benchmark looks this entry up by its name, so the two must change together. The back is
    // laid out later and isn't counted.
    performance.measure('card front', { start: startMs });
    return {
      front,
      back: layOutBack({
        ...common,
        words: backWords(text, shown),
        note: notes[note],
        showHint: true,
        actions,
        hasPhotos: false,
      }),
    };
  }, [number, moving, question, note, hasStar, language, textScale, text, generation]);

  // Written by hand to match the star 1 that is put into the input above.
  const natalSeal = hasStar ? '一白' : undefined;
  return (
    <main className={styles.page}>
      <form className={styles.switches}>
        <select value={number} onChange={(event) => setNumber(Number(event.target.value))}>
          {hexagrams.map((each) => (
            <option key={each.number} value={each.number}>
              {each.number} {each.name}
            </option>
          ))}
        </select>
        {[1, 2, 3, 4, 5, 6].map((line) => (
          <label key={line}>
            <input
              type="checkbox"
              checked={moving.includes(line)}
              onChange={(event) =>
                setMoving(
                  event.target.checked ? [...moving, line] : moving.filter((one) => one !== line),
                )
              }
            />
            {line}
          </label>
        ))}
        <select value={question} onChange={(event) => setQuestion(event.target.value as 'none')}>
          {Object.keys(questions).map((key) => (
            <option key={key} value={key}>
              question: {key}
            </option>
          ))}
        </select>
        <select value={note} onChange={(event) => setNote(event.target.value as 'none')}>
          {Object.keys(notes).map((key) => (
            <option key={key} value={key}>
              note: {key}
            </option>
          ))}
        </select>
        <label>
          <input type="checkbox" checked={hasStar} onChange={() => setStar(!hasStar)} />
          natal star
        </label>
      </form>
      <div className={styles.cards}>
        <div className={styles.card}>
          <Painted {...cardSize} paint={(pen) => paintFront(pen, front, language)} />
        </div>
        <div className={styles.card}>
          <Painted
            {...cardSize}
            paint={(pen) =>
              paintBack(pen, back, placeBack(back), { complete: { photos: [], natalSeal } })
            }
          />
        </div>
      </div>
    </main>
  );
}

/**
 * The id is also the last part of the path under which the benchmark opens this page.
 */
export default {
  id: 'card',
  title: 'Sign card: both faces',
  Component: CardPage,
} satisfies CataloguePage;
