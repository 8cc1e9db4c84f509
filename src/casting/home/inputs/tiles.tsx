/*
 * Lays out choices as a grid of pressable tiles, with a ready-made form for short text chips. The
 * chips hand their labels and a drawing function to the grid, which wraps what is drawn for each
 * index in a tile. The grid measures its labels and passes the least width to the stylesheet
 * through the property --least-tile. Which tile is chosen is the caller's to keep: a tap just
 * reports an index, and the mark moves when a new selectedIndex comes back.
 */
import { type CSSProperties, type ReactNode, useMemo } from 'react';
import type { AppLanguage } from '#l10n/app-language.ts';
import { FittedFrame } from '#ui/controls/fitted-frame.tsx';
import { FittedText } from '#ui/controls/fitted-text.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType, useUiLanguage } from '#ui/controls/use-type.ts';
import { appTextStyle, uiLetterSpacing } from '#ui/text/styles.ts';
import { measureLine } from '#ui/text/text-layout.ts';
import styles from './tiles.module.css';

interface PillTileProps {
  readonly label: string;
  /**
   * Undefined leaves aria-pressed out altogether, so the tile is a plain button. False still
   * writes it, which tells that the tile can be chosen but isn't.
   */
  readonly selected?: boolean;
  readonly height: number;
  readonly radius: number;
  readonly onTap: () => void;
  readonly children: ReactNode;
  readonly testId?: string;
  /**
   * Spread after the least height, so a minBlockSize given here wins over height.
   */
  readonly style?: CSSProperties;
}

export function PillTile(props: PillTileProps) {
  const { label, selected, height, radius, onTap, children, testId, style } = props;
  return (
    <Pressable
      className={styles.tile}
      radius={radius}
      style={{ minBlockSize: height, ...style }}
      aria-label={label}
      {...(selected !== undefined && { 'aria-pressed': selected })}
      testId={testId}
      onTap={onTap}
    >
      {children}
    </Pressable>
  );
}

interface TileGridProps {
  /**
   * Labels serve as React keys and as the tiles' spoken names, so no two may be alike.
   */
  readonly labels: readonly string[];
  /**
   * An index outside the labels, such as -1, leaves all tiles unpressed.
   */
  readonly selectedIndex: number;
  readonly tileHeight: number;
  readonly cornerRadius: number;
  readonly onSelect: (index: number) => void;
  readonly tileOf: (index: number) => ReactNode;
  readonly testIdOf?: (index: number) => string;
}

const smallestLetters = 11;
/**
 * Added once to the widest label: if that measures 62 pixels, a tile needs at least 76.
 */
const roomAroundLabel = 14;

/** A tile in which the longest label can be read. */
function leastTileWidth(labels: readonly string[], language: AppLanguage): number {
  // The width is taken at the smallest size, with the same spacing in the style that measures.
  // There must be at least one label, since Math.max of none is -Infinity.
  const letterSpacing = uiLetterSpacing(language, smallestLetters, 0.1);
  const style = appTextStyle(0, { language, size: smallestLetters, letterSpacing });
  return roomAroundLabel + Math.max(...labels.map((label) => measureLine(label, style).width));
}

/** Four tiles a row, or two where labels are long, of which one may be chosen. */
export function TileGrid(props: TileGridProps) {
  const { labels, selectedIndex, tileHeight, cornerRadius, onSelect, tileOf, testIdOf } = props;
  const language = useUiLanguage();
  // Measuring is repeated when the array itself is another, even with equal words in it, so a
  // caller does well to keep the same array between renders.
  const leastWidth = useMemo(() => leastTileWidth(labels, language), [labels, language]);
  return (
    <div className={styles.grid} style={{ '--least-tile': `${leastWidth}px` } as CSSProperties}>
      <FittedFrame>
        {labels.map((label, index) => (
          <PillTile
            key={label}
            label={label}
            selected={index === selectedIndex}
            height={tileHeight}
            radius={cornerRadius}
            onTap={() => onSelect(index)}
            testId={testIdOf?.(index)}
          >
            {tileOf(index)}
          </PillTile>
        ))}
      </FittedFrame>
    </div>
  );
}

interface ChipGridProps {
  readonly labels: readonly string[];
  readonly selectedIndex: number;
  readonly onSelect: (index: number) => void;
}

/**
 * The corner radius of 18 is half the height of 36, which gives a chip of that height round ends.
 * A label "Work" gets the test id "chip-Work".
 */
export function ChipGrid({ labels, selectedIndex, onSelect }: ChipGridProps) {
  const type = useType();
  return (
    <TileGrid
      labels={labels}
      selectedIndex={selectedIndex}
      tileHeight={36}
      cornerRadius={18}
      onSelect={onSelect}
      tileOf={(index) => (
        <FittedText className={styles.chip} style={type.plain(13.5, { height: 1.2, em: 0.1 })}>
          {labels[index]}
        </FittedText>
      )}
      testIdOf={(index) => `chip-${labels[index]}`}
    />
  );
}
