import { ChineseNames } from '#l10n/chinese-names.tsx';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import {
  languageOfText,
  localizedNineStarLabel,
  localizedZodiacAnimal,
  pillarName,
} from '#l10n/words/calendar-names.ts';
import { openNatalEntry } from '#services/atlas.ts';
import type { NatalChart } from '#store/birth/natal-chart.ts';
import { NineStarBadge } from '#ui/controls/nine-star-badge.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { baseSkinKind } from '#ui/skin/skins.ts';
import { useSkin } from '#ui/skin/use-skin.ts';
import { isCjkLanguage } from '#ui/text/font-fallback.ts';
import { dotted } from '../dotted.ts';
import { lunarAnimalOf } from '../year-notes.ts';
import styles from './natal-page.module.css';

/** The animals of a birth and its year; in two lines where the words are long. */
function zodiacLines(text: Text, chart: NatalChart): readonly string[] {
  const animal = localizedZodiacAnimal(text, chart.zodiac);
  const lunarAnimal = lunarAnimalOf(text, chart);
  const pillar = text('natalYearPillar', { pillar: pillarName(text, chart.yearPillar) });
  if (!lunarAnimal) return [dotted(text, text('zodiacYearOf', { animal }), pillar)];
  const animals = dotted(
    text,
    text('natalSpringBeginsAnimal', { animal }),
    text('natalLunisolarAnimal', { animal: lunarAnimal }),
  );
  return isCjkLanguage(languageOfText(text)) ? [dotted(text, animals, pillar)] : [animals, pillar];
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
          {localizedNineStarLabel(text, chart.nineStarName)}
        </Pressable>
      </h2>
      {zodiacLines(text, chart).map((line) => (
        <p key={line} className={styles.zodiac} style={type.plain(15, { height: 1.5 })}>
          <Pressable
            onTap={() => openNatalEntry({ kind: 'branch', index: chart.yearPillar.index % 12 })}
          >
            <ChineseNames>{line}</ChineseNames>
          </Pressable>
        </p>
      ))}
    </div>
  );
}
