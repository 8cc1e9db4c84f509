/*
 * Lays out the 64 hexagrams as a table in which two trigrams determine each cell. A row of heads
 * comes first, then for every lower trigram its own head and eight cells. The marks and the
 * callback pass unchanged from the volume down to the cells. No choice is held here, so a tap
 * shows in the grid once the volume has passed in new marks.
 */
import { contentLanguageOf } from '#l10n/content-language.ts';
import { useText } from '#l10n/use-text.tsx';
import { hexagramForLines, hexagramLines } from '#signs/tables/hexagram-lines.ts';
import { type HexagramEntry, localizedHexagramName } from '#signs/tables/hexagrams.ts';
import { type TrigramEntry, type TrigramName, trigramByName } from '#signs/tables/trigrams.ts';
import { trigramImage } from '#signs/words/trigram-texts.ts';
import { classNames } from '#ui/controls/class-names.ts';
import { FittedText } from '#ui/controls/fitted-text.tsx';
import { KeyWalk, keyStop } from '#ui/controls/key-walk.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { HexagramLinesGlyph } from '#ui/icons/hexagram-lines-glyph.tsx';
import edgeStyles from '#ui/layout/fading-edges.module.css';
import { useFadingEdges } from '#ui/layout/fading-edges.ts';
import styles from './hexagram-grid.module.css';
import { type HexagramMarks, isPale, spokenHexagram } from './hexagram-marks.ts';

/**
 * Rows and columns both follow this order, so the doubled trigrams lie on the diagonal. The grid's
 * `columns={8}` has to agree with the number of names.
 */
const order: readonly TrigramName[] = ['乾', '兑', '离', '震', '巽', '坎', '艮', '坤'];
const trigrams = order.map(trigramByName);

interface HexagramGridProps {
  readonly marks: HexagramMarks;
  /**
   * Called for every tap, also on the cell already chosen; the volume decides what a second tap
   * means.
   */
  readonly onChoose: (number: number) => void;
}

/** All hexagrams by their trigrams: a row for each lower one, a column for each upper one. */
export function HexagramGrid({ marks, onChoose }: HexagramGridProps) {
  const text = useText();
  const scroller = useFadingEdges<HTMLDivElement>();
  return (
    <div ref={scroller} className={classNames(styles.scroller, edgeStyles.fading)}>
      <KeyWalk className={styles.grid} label={text('allHexagramsTitle')} columns={8}>
        <span />
        {trigrams.map((upper) => (
          <TrigramHead key={upper.key} trigram={upper} withName />
        ))}
        {trigrams.map((lower) => (
          <Row key={lower.key} {...{ lower, marks, onChoose }} />
        ))}
      </KeyWalk>
    </div>
  );
}

function Row({ lower, ...rest }: HexagramGridProps & { readonly lower: TrigramEntry }) {
  return (
    <>
      <TrigramHead trigram={lower} />
      {trigrams.map((upper) => {
        // The lower trigram's lines come first. The other way round, the two trigrams would change
        // places: 乾 below 坤 is hexagram 11, 坤 below 乾 is 12.
        const hexagram = hexagramForLines([...lower.lines, ...upper.lines]);
        return <Cell key={hexagram.number} {...{ hexagram, ...rest }} />;
      })}
    </>
  );
}

interface TrigramHeadProps {
  readonly trigram: TrigramEntry;
  readonly withName?: boolean;
}

function TrigramHead({ trigram, withName = false }: TrigramHeadProps) {
  const text = useText();
  const type = useType();
  return (
    <span className={styles.head} style={type.serif(15, { height: 1 })} aria-hidden="true">
      {trigram.symbol}
      {withName && (
        <FittedText className={styles.image} style={type.plain(8.5, { height: 1.1 })}>
          {trigramImage(text, trigram)}
        </FittedText>
      )}
    </span>
  );
}

/**
 * The `|| undefined` takes a mark's attribute away altogether; React would write `false` out as a
 * data attribute's text, and a selector for its mere presence would still match. The volume looks
 * up `data-hexagram-lines` in the document, so the two must change together.
 */
function Cell({
  hexagram,
  marks,
  onChoose,
}: HexagramGridProps & { readonly hexagram: HexagramEntry }) {
  const text = useText();
  const type = useType();
  const { number } = hexagram;
  const name = localizedHexagramName(contentLanguageOf(type.language), hexagram);
  // This also makes the cell the grid's key stop.
  const isChosen = number === marks.chosen;
  return (
    <Pressable
      className={styles.cell}
      radius={7}
      aria-label={spokenHexagram(text, hexagram, marks)}
      aria-pressed={isChosen}
      data-today={number === marks.todays || undefined}
      data-pale={isPale(marks, number) || undefined}
      data-met={marks.met.get(number)}
      data-own={number === marks.own || undefined}
      testId={`atlas-cell-${number}`}
      {...keyStop(isChosen)}
      onTap={() => onChoose(number)}
    >
      <span data-hexagram-lines={number}>
        <HexagramLinesGlyph
          lines={hexagramLines(number)}
          width={18}
          height={18}
          thickness={1.2}
          growsWithText
        />
      </span>
      <span style={type.serif(name.length > 1 ? 10 : 11, { height: 1.1 })} lang="zh">
        {name}
      </span>
    </Pressable>
  );
}
