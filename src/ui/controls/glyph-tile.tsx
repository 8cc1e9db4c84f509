/*
 * Draws a square tile with a few characters, either stamped in ink or carved like a name seal.
 * `GlyphTile` brings the intensity into range and picks one of the two, and both draw into the
 * same `Square`, which is one labelled image to a screen reader. Nearly all measures are shares of
 * `size`, so a tile looks alike at any size, apart from a few line widths and the caption, which
 * depend on thresholds.
 */
import type { CSSProperties, ReactNode } from 'react';
import { graphemes } from '#base/graphemes.ts';
import { clamp } from '#base/numbers.ts';
import { hanVariant } from '#l10n/names/han-script.ts';
import { alphaOf, atOpacity, type Color, cssColor, mixColors } from '../color/color.ts';
import { cssOf, serifTextStyle } from '../text/styles.ts';
import styles from './glyph-tile.module.css';
import { hasSealGlyph } from './seal-glyph.ts';
import { useUiLanguage } from './use-type.ts';

/** The colour of paper that shows through a stamp. */
export const stampPaper: Color = 0xfffbede6;

export interface GlyphTileProps {
  readonly text: string;
  /** Shown on tiles from 64 pixels on. */
  readonly caption?: string;
  readonly size: number;
  /** From 0, an empty frame, to 1, full ink. */
  readonly intensity?: number;
  readonly color: Color;
  /** A carved name seal instead of a stamped tile. */
  readonly sealStyle?: boolean;
  /** Said in place of the characters. */
  readonly label?: string;
  readonly testId?: string;
}

interface GlyphsProps {
  readonly text: string;
  readonly color: Color;
  readonly fontSize: number;
  readonly gap?: number;
}

/** Seals keep their size whatever the user's text size is, so their letters are set in pixels. */
function glyphStyle(color: Color, fontSize: number, latin: boolean): CSSProperties {
  const { fontFamily } = cssOf(serifTextStyle(color, { size: fontSize, latin }));
  return { color: cssColor(color), fontFamily, fontSize };
}

/** Characters one below the other. */
function GlyphColumn({ text, color, fontSize, gap = 0 }: GlyphsProps) {
  // Split by grapheme, so a character made of several code points stays whole in its line.
  return (
    <span className={styles.column} style={{ ...glyphStyle(color, fontSize, false), gap }}>
      {graphemes(text).map((character, place) => (
        <span key={place}>{character}</span>
      ))}
    </span>
  );
}

function Frame({
  inset,
  width,
  radius,
  color,
}: Record<'inset' | 'width' | 'radius', number> & { color: Color }) {
  const style = { inset, borderWidth: width, borderRadius: radius, borderColor: cssColor(color) };
  return <span className={styles.frame} style={style} />;
}

/** A square with a few characters, stamped or carved. */
export function GlyphTile(props: GlyphTileProps) {
  // Missing intensity counts as full ink, and 1.4 becomes 1. Both drawings rely on the range, as
  // they use it for opacities.
  const intensity = clamp(props.intensity ?? 1, 0, 1);
  return props.sealStyle ? (
    <SealMark {...props} intensity={intensity} />
  ) : (
    <StampedTile {...props} intensity={intensity} />
  );
}

/**
 * `text` is handed over apart from the props, because a stamped tile may show another variant of
 * the characters than it was given, and the spoken name should match what is shown.
 */
interface SquareProps {
  readonly of: GlyphTileProps;
  readonly text: string;
  readonly style: CSSProperties;
  readonly children: ReactNode;
}

function Square({ of: { size, testId, label }, text, style, children }: SquareProps) {
  return (
    <span
      className={styles.tile}
      style={{ width: size, height: size, ...style }}
      role="img"
      aria-label={label ?? text}
      data-testid={testId}
    >
      {children}
    </span>
  );
}

/**
 * Ink and outline trade places. At an intensity of 0.5 the ground has half its colour, the outline
 * an opacity of 0.2 and the inner frame 0.19; at 0 the ground and frame are gone and the outline
 * is at 0.4, at 1 the outline is gone.
 */
function StampedTile(props: GlyphTileProps & { readonly intensity: number }) {
  const { caption = '', size, intensity, color } = props;
  const language = useUiLanguage();
  const text = hanVariant(language, props.text);
  // The caption needs room: at 80 it is set in 8.8 pixels, the main characters shrink from 27.2 to
  // 24, and a padding of 16 moves them to the left.
  const hasCaption = size >= 64 && caption !== '';
  const faded = atOpacity(color, 0.4);
  // On an empty tile the characters are a faint version of its colour, since paper would not show
  // without ink; they turn to paper as the ink gets fuller.
  const glyphColor = mixColors(faded, stampPaper, intensity);
  return (
    <Square
      of={props}
      text={text}
      style={{
        borderRadius: 0.06 * size,
        background: cssColor(atOpacity(color, intensity)),
        boxShadow: `inset 0 0 0 1px ${cssColor(atOpacity(color, (1 - intensity) * 0.4))}`,
        paddingRight: hasCaption ? 0.2 * size : 0,
      }}
    >
      {intensity > 0 && (
        <Frame
          inset={0.07 * size}
          width={size >= 64 ? 1.2 : 0.8}
          radius={0.03 * size}
          color={atOpacity(stampPaper, 0.38 * intensity)}
        />
      )}
      <GlyphColumn
        text={text}
        color={glyphColor}
        fontSize={(hasCaption ? 0.3 : 0.34) * size}
        gap={0.04 * size}
      />
      {hasCaption && (
        <span className={styles.caption} style={{ right: 0.12 * size, bottom: 0.13 * size }}>
          <GlyphColumn text={caption} color={glyphColor} fontSize={0.11 * size} />
        </span>
      )}
    </Square>
  );
}

/**
 * The frame's inset has the border's width taken off. At a size of 50 the border is 1.6 wide, so
 * the inset is 4.25 less 1.6, or 2.65. Both places must use the same clamped width.
 */
function SealMark(props: GlyphTileProps & { readonly intensity: number }) {
  const { text, size, intensity, color } = props;
  // Never below 0.4, so a carved seal can be read even at intensity 0; half intensity gives 0.7.
  const ink = atOpacity(color, 0.4 + 0.6 * intensity);
  const isStacked = hasSealGlyph(text);
  const isSingle = graphemes(text).length < 2;
  // For a size of 100: 50 for one stacked character and 32 for several, 46 and 30 for text set in
  // a line.
  const fontSize = size * (isStacked ? (isSingle ? 0.5 : 0.32) : isSingle ? 0.46 : 0.3);
  return (
    <Square
      of={props}
      text={text}
      style={{
        border: `${clamp(0.032 * size, 1.2, 3.2)}px solid ${cssColor(ink)}`,
        borderRadius: 0.05 * size,
        background: cssColor(atOpacity(color, 0.06 * intensity)),
      }}
    >
      <Frame
        inset={0.085 * size - clamp(0.032 * size, 1.2, 3.2)}
        width={size >= 64 ? 0.9 : 0.6}
        radius={0.025 * size}
        color={atOpacity(color, alphaOf(ink) / 2)}
      />
      {isStacked ? (
        <GlyphColumn text={text} color={ink} fontSize={fontSize} gap={0.03 * size} />
      ) : (
        <span style={{ ...glyphStyle(ink, fontSize, true), letterSpacing: 0.04 * fontSize }}>
          {text}
        </span>
      )}
    </Square>
  );
}
