/*
 * Draws a bar that opens the atlas, with the current solar term, the day within it and, once there
 * are any, the number of hexagrams met. The texts are worked out afresh at each render from the
 * services, so the bar relies on its two subscriptions to be drawn again in time.
 */
import { useCallback, useEffect } from 'react';
import { paintRingDialIcon } from '#atlas/rings/ring-dial-icon.ts';
import { presentDayContext } from '#days/day-context.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { solarTermNameOf } from '#l10n/names/solar-terms.ts';
import { useText } from '#l10n/use-text.tsx';
import { chineseNumeral } from '#l10n/words/chinese-numeral.ts';
import { openAtlasPage } from '#services/atlas.ts';
import { prepareRouteLater } from '#services/routes.ts';
import { useServices } from '#services/use-services.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { Painted } from '#ui/icons/painted.tsx';
import type { Size } from '#ui/layout/device-layout.ts';
import { useSkin } from '#ui/skin/use-skin.ts';
import { ForwardChevron } from '#ui/text/chevrons.tsx';
import type { Pen } from '#ui/text/text-layout.ts';
import { WholeParts } from '#ui/text/whole-parts.tsx';
import { useListenable } from '#ui/use-value.ts';
import styles from './home-atlas-bar.module.css';
import { useHomeViewLater } from './home-context.ts';

/**
 * Splits at a space that follows a separator, and leaves the separator with the part before it: "A
 * · B" becomes "A ·" and "B".
 */
const betweenParts = /(?<=[·|｜]) /u;

/** Leads to the atlas, and says where the year stands and how much of the atlas one has met. */
export function HomeAtlasBar() {
  const services = useServices();
  useEffect(() => prepareRouteLater('atlas'), []);
  // The results of this call and the next are not used; without them the term or the count would
  // stay as first drawn.
  useHomeViewLater();
  useListenable(services.readings.changes);
  const text = useText();
  const type = useType();
  const skin = useSkin();
  // Keeps the same function until the skin changes, so Painted gets no new `paint` at other
  // renders.
  const paint = useCallback((pen: Pen, size: Size) => paintRingDialIcon(pen, size, skin), [skin]);
  const { currentTerm, daysIntoTerm } = presentDayContext(services);
  // Days are counted from 0 in the data and from 1 in the text.
  const day = daysIntoTerm + 1;
  const title = joinTexts(text, [
    solarTermNameOf(text, currentTerm.name),
    text('atlasTermDayNumber', { dayText: chineseNumeral(day), day }),
  ]);
  const count = services.readings.current.ownHexagramCount;
  const about =
    count > 0
      ? text('atlasEncounteredCount', { title, count })
      : text('atlasVolumeSummary', { title });
  return (
    <Pressable
      className={styles.bar}
      press={{ scale: 0.98 }}
      testId="home-atlas-bar"
      onTap={() => void openAtlasPage()}
    >
      <Painted width={32} height={32} paint={paint} />
      <span style={type.display(16, { em: 0.12 })}>{text('atlasTitle')}</span>{' '}
      <span className={styles.about} style={type.plain(12, { height: 1.45 })}>
        <WholeParts parts={about.split(betweenParts)} />
      </span>
      <ForwardChevron />
    </Pressable>
  );
}
