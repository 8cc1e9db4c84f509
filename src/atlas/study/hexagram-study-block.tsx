/*
 * Turns a hexagram's number into up to three blocks: its image with a gloss, its three relatives,
 * and the user's own meetings with it. The number leads to the table entry and the relatives,
 * while the day supplies the tallies and the latest sign of the day. Tapping a relative hands its
 * number to onRelation, so the caller decides what is shown next; the image and the meetings open
 * the hexagram's route instead.
 */
import type { DayContext } from '#days/day-context.ts';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { joinTexts } from '#l10n/join-texts.ts';
import { useText } from '#l10n/use-text.tsx';
import { openRoute } from '#services/routes.ts';
import { hexagramLines } from '#signs/tables/hexagram-lines.ts';
import {
  hexagramCharacterOrReading,
  localizedHexagramGloss,
  localizedHexagramImage,
} from '#signs/tables/hexagram-meanings.ts';
import { type HexagramEntry, hexagramByNumber } from '#signs/tables/hexagrams.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { HexagramLinesGlyph } from '#ui/icons/hexagram-lines-glyph.tsx';
import { Facts } from '#ui/text/facts.tsx';
import { signsById } from '../entry/kept-signs.tsx';
import { hexagramRelationsOf } from '../hexagram/relations.ts';
import { latestText } from './latest-text.ts';
import styles from './study-block.module.css';
import { StudyBlock, StudyBlockList, StudyBlockRow } from './study-block.tsx';

interface HexagramStudyBlockProps {
  readonly number: number;
  readonly day: DayContext;
  readonly isFirstShow?: boolean;
  /** Shows a relative in its place. */
  readonly onRelation: (number: number) => void;
}

/** A hexagram in short: its image, its relatives, and when the user met it. */
export function HexagramStudyBlock(props: HexagramStudyBlockProps) {
  const { number, day, isFirstShow, onRelation } = props;
  const text = useText();
  const type = useType();
  const hexagram = hexagramByNumber(number);
  const { nuclear, opposite, reversed } = hexagramRelationsOf(number);
  // The tally may lack this number, or hold it without ids; both count as not met. Met reads the
  // same entry without a check of its own, so it may be drawn only where this is true.
  const hasMet = (day.tallies.hexagrams.get(number)?.signIds.length ?? 0) > 0;
  // Opening the image counts as personal only if the latest sign of the day has this hexagram as
  // its primary one. With no such sign the left side is undefined, which equals no number.
  const isTodays = day.latestSignOfDay?.reading.primary.number === number;
  // Entries are compared by identity, so a relative must be the very object that hexagramByNumber
  // returns, not a copy of it.
  const relation = (name: string, label: string, other: HexagramEntry) => (
    <Relation {...{ name, label, other, onRelation }} isOwn={other === hexagram} />
  );
  return (
    <StudyBlockList isFirstShow={isFirstShow}>
      <StudyBlock title={text('hexagramImageHeading')} name="image">
        <StudyBlockRow
          testId="study-hex-image"
          onTap={() => void openRoute('atlasHexagram', { number }, { isPersonal: isTodays })}
        >
          <span className={styles.figure}>
            <HexagramLinesGlyph
              lines={hexagramLines(number)}
              width={28}
              height={44}
              thickness={3}
              growsWithText
            />
          </span>
          <span className={styles.words}>
            <span style={type.display(15, { em: 0.12 })}>
              {localizedHexagramImage(text, hexagram)}
            </span>{' '}
            <span className={styles.quiet} style={type.plain(13, { height: 1.7 })}>
              {localizedHexagramGloss(text, hexagram)}
            </span>
          </span>
        </StudyBlockRow>
      </StudyBlock>
      <StudyBlock title={text('hexagramDerivedHeading')} name="relations">
        <div className={styles.relations}>
          {relation('mutual', text('nuclearHexagram'), nuclear)}
          {relation('opposite', text('oppositeHexagram'), opposite)}
          {relation('reversed', text('invertedHexagram'), reversed)}
        </div>
      </StudyBlock>
      {hasMet && <Met {...{ number, day }} />}
    </StudyBlockList>
  );
}

interface RelationProps extends Pick<HexagramStudyBlockProps, 'onRelation'> {
  readonly name: string;
  readonly label: string;
  readonly other: HexagramEntry;
  readonly isOwn: boolean;
}

function Relation({ name, label, other, isOwn, onRelation }: RelationProps) {
  const text = useText();
  const type = useType();
  const words = (
    <span className={styles.quiet} style={type.plain(13.5)}>
      {label}
    </span>
  );
  // A relative can be the hexagram itself, as when six equal lines are turned upside down. A link
  // would then lead back to the same study, so plain words say that it is the same.
  if (isOwn)
    return (
      <span className={styles.relation}>
        {words} <span style={type.plain(13.5)}>{text('hexagramSameAsPrimary')}</span>
      </span>
    );
  return (
    <Pressable
      className={styles.relation}
      testId={`study-rel-${name}`}
      onTap={() => onRelation(other.number)}
    >
      {words}{' '}
      <span className={styles.named} style={type.serif(14.5, { em: 0.04 })}>
        <ChineseNames>{hexagramCharacterOrReading(text, other)}</ChineseNames>
      </span>
    </Pressable>
  );
}

function Met({ number, day }: Pick<HexagramStudyBlockProps, 'number' | 'day'>) {
  const text = useText();
  const type = useType();
  // The two numbers differ: the ids count the meetings, count those as the primary hexagram. With
  // five ids and a count of 2 the row tells both 5 and 2; with a count of 0 the last part gives
  // way to false.
  const { count, signIds } = day.tallies.hexagrams.get(number)!;
  // Only the first sign is used, so the newest has to come first. If none is found, latest is
  // undefined and there is no date to tell.
  const [latest] = signsById(day, signIds);
  return (
    <StudyBlock title={text('hexagramEncountersTitle')} name="met">
      <StudyBlockRow
        testId="study-hex-met"
        onTap={() =>
          void openRoute('atlasHexagram', { number, section: 'met' }, { isPersonal: true })
        }
      >
        <span className={styles.value} style={type.plain(13, { height: 1.6 })}>
          <Facts>
            {joinTexts(text, [
              text('hexagramTimes', { count: signIds.length }),
              latest && latestText(text, latest),
              count > 0 && text('hexagramAsPrimaryCount', { count }),
            ])}
          </Facts>
        </span>
      </StudyBlockRow>
    </StudyBlock>
  );
}
