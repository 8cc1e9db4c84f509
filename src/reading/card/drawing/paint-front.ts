/*
 * Draws the front of a card in two layers: what stands still, and the hexagrams with their names,
 * which change while a sign is revealed. paintFront puts both together with the excerpt between
 * them, and either layer can also be painted alone. Both move and scale the pen by the same
 * hexagrams values, which keeps the texts around the hexagrams in line with them.
 */
import type { AppLanguage } from '#l10n/app-language.ts';
import { cssColor } from '#ui/color/color.ts';
import { paintPaperCardFrame, paperCardWidth } from '#ui/icons/paper-painters.ts';
import { inkBlackColor } from '#ui/skin/skin-tones.ts';
import { paintFitted, paintParagraph } from '#ui/text/paragraph.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { hexagramsSize, paintHexagrams } from '../reveal/hexagram-painter.ts';
import { type RevealPhases, shownWhole } from '../reveal/reveal-phases.ts';
import type { FrontLayout } from './front-layout.ts';
import { paintCardHeading } from './paint-heading.ts';

interface RevealState {
  readonly phases: RevealPhases;
  readonly fades: boolean;
}

/** The part that moves while a sign is revealed: hexagrams and names. */
export function paintFrontHexagrams(
  pen: Pen,
  { hexagrams, reading }: FrontLayout,
  phases: RevealPhases = shownWhole,
  options: { readonly fades?: boolean } = {},
): void {
  const { scale, x, y, names, isMirrored } = hexagrams;
  // Mirrored, the names of a changed reading stand in reverse order, so the primary one is span 2
  // instead of 0.
  const primarySpan = isMirrored && reading.changed ? 2 : 0;
  pen.save();
  pen.translate(x, y);
  pen.scale(scale, scale);
  pen.save();
  // Flips the drawing about its own middle, as the next step moves it left by half its width. The
  // restore comes before the names, or their letters would be mirrored too.
  if (isMirrored) pen.scale(-1, 1);
  pen.translate(-hexagramsSize(reading).width / 2, 0);
  paintHexagrams(pen, reading, phases, options);
  pen.restore();
  paintParagraph(pen, names.paragraph, {
    ...names,
    // The primary name is there from the start; the other spans come in with the arrival.
    opacityOf: (span) => (span === primarySpan ? 1 : phases.arrival),
  });
  pen.restore();
}

/** Everything that stands still, on its paper; the commentary isn't among it, as it may scroll. */
export function paintFrontStill(pen: Pen, layout: FrontLayout, language: AppLanguage): void {
  const { height, textScale, texts, fitted, headerLine, excerptTitle, hexagrams } = layout;
  // The paper comes first, as it would cover whatever was painted before.
  paintPaperCardFrame(pen, { width: paperCardWidth, height });
  for (const text of texts) paintParagraph(pen, text.paragraph, text);
  for (const { paragraph, box, align } of fitted) paintFitted(pen, paragraph, { ...box, align });

  const { x, width } = excerptTitle.box;
  pen.fillStyle = cssColor(inkBlackColor(0.1));
  pen.fillRect(x, headerLine, width, 1);

  pen.save();
  pen.translate(x, excerptTitle.box.y);
  paintCardHeading(pen, excerptTitle.box, { ...excerptTitle, language, textScale });
  pen.restore();

  pen.save();
  pen.translate(hexagrams.x, hexagrams.y);
  pen.scale(hexagrams.scale, hexagrams.scale);
  for (const text of hexagrams.others) paintParagraph(pen, text.paragraph, text);
  pen.restore();
}

export function paintFront(
  pen: Pen,
  layout: FrontLayout,
  language: AppLanguage,
  reveal?: RevealState,
): void {
  paintFrontStill(pen, layout, language);
  paintParagraph(pen, layout.excerpt.paragraph, layout.excerpt);
  // Without a reveal both arguments are undefined, so the defaults apply and the hexagrams are
  // shown whole.
  paintFrontHexagrams(pen, layout, reveal?.phases, reveal);
}
