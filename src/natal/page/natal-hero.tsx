/*
 * Draws the head of the birth page: the star's badge, its name as a link, and below it the animals
 * and the pillar of the year. The animals are first gathered into a list of one or two, and that
 * count together with the language decides whether the pillar shares their line. Each name opens
 * the atlas entry of its own star or branch.
 */
import { Fragment } from 'react';
import { floorMod } from '#base/numbers.ts';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import {
  languageOfText,
  localizedNineStarLabel,
  pillarName,
  yearAnimalName,
} from '#l10n/words/calendar-names.ts';
import { openNatalEntry } from '#services/atlas.ts';
import type { NatalChart } from '#store/birth/natal-chart.ts';
import { NineStarBadge } from '#ui/controls/nine-star-badge.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { baseSkinKind } from '#ui/skin/skins.ts';
import { useSkin } from '#ui/skin/use-skin.ts';
import { ForwardChevron } from '#ui/text/chevrons.tsx';
import { isCjkLanguage } from '#ui/text/font-fallback.ts';
import { lunarAnimalOf } from '../year-notes.ts';
import styles from './natal-page.module.css';

interface YearAnimal {
  readonly name: string;
  readonly branch: number;
  readonly testId: string;
}

/** The animal of the year that begins in spring, and that of the lunar year where it is another. */
function yearAnimals(text: Text, chart: NatalChart): readonly YearAnimal[] {
  // The plain wording serves while both calendars agree on the animal. Once the lunar year has
  // another, this one has to say that it goes by the beginning of spring.
  const animal = yearAnimalName(text, chart.zodiac);
  const lunarAnimal = lunarAnimalOf(text, chart);
  const key = lunarAnimal ? 'natalSpringBeginsAnimal' : 'zodiacYearOf';
  const { index } = chart.yearPillar;
  const solar = { name: text(key, { animal }), branch: index % 12, testId: 'natal-page-zodiac' };
  if (!lunarAnimal) return [solar];
  // Counts the branch from a year whose branch is 0: lunar year 1989 gives 5. For 1983 the
  // difference is -1, which floorMod turns into 11, while `%` would leave it negative. The `!`
  // relies on lunarAnimalOf naming an animal only where the lunar year is known.
  const lunar = {
    name: text('natalLunisolarAnimal', { animal: lunarAnimal }),
    branch: floorMod(chart.yearDecision.lunarYear! - yearOfRat, 12),
    testId: 'natal-page-lunar-zodiac',
  };
  return [solar, lunar];
}

const yearOfRat = 1984;

/** The animals of a birth and its year's pillar; in two lines where the words are long. */
function ZodiacLines({ chart }: Pick<NatalHeroProps, 'chart'>) {
  const text = useText();
  const style = useType().plain(15, { height: 1.5 });
  const animals = yearAnimals(text, chart);
  const pillar = (
    <ChineseNames>
      {text('natalYearPillar', { pillar: pillarName(text, chart.yearPillar) })}
    </ChineseNames>
  );
  // Two animals in a language without CJK script are the one case that takes two lines. The dot
  // after the last animal goes with this, as it would lead to nothing when the pillar stands in
  // its own paragraph.
  const isOneLine = animals.length === 1 || isCjkLanguage(languageOfText(text));
  return (
    <>
      <p className={styles.zodiac} style={style}>
        {animals.map(({ name, branch, testId }, place) => (
          <Fragment key={testId}>
            <span className={styles.fact}>
              <Pressable
                className={styles.animal}
                testId={testId}
                onTap={() => openNatalEntry({ kind: 'branch', index: branch })}
              >
                <ChineseNames>{name}</ChineseNames> <ForwardChevron />
              </Pressable>
              {(isOneLine || place < animals.length - 1) && ' ·'}
            </span>{' '}
          </Fragment>
        ))}
        {isOneLine && <bdi>{pillar}</bdi>}
      </p>
      {!isOneLine && (
        <p className={styles.zodiac} style={style}>
          {pillar}
        </p>
      )}
    </>
  );
}

interface NatalHeroProps {
  readonly chart: NatalChart;
  readonly badgeSize: number;
}

export function NatalHero({ chart, badgeSize }: NatalHeroProps) {
  const text = useText();
  const type = useType();
  const skin = useSkin();
  return (
    <div className={styles.hero}>
      <NineStarBadge star={chart.nineStar} size={badgeSize} kind={baseSkinKind(skin)} />
      <h2
        className={styles.star}
        style={type.display(28, { height: 1.3 })}
        data-testid="natal-page-star"
      >
        <Pressable onTap={() => openNatalEntry({ kind: 'star', index: chart.nineStar })}>
          {localizedNineStarLabel(text, chart.nineStarName)} <ForwardChevron />
        </Pressable>
      </h2>
      <ZodiacLines chart={chart} />
    </div>
  );
}
