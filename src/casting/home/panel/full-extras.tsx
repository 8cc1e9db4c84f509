/*
 * Draws the part of the home panel that gives the present moment in two tiles, then the day card
 * or the atlas bar, then a few recent signs and a link to the shelf tab. Six sections wrap these,
 * numbered 0 to 5 from top to bottom, and the number sets how late a section fades in. The
 * sections follow the panel's tracker and reveal animation and write opacity and translate
 * straight onto their elements. Taps go out through the shared home state, which opens a fact or a
 * cast result, or through the shell, which changes the tab.
 */
import { memo, type ReactNode } from 'react';
import { clamp } from '#base/numbers.ts';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { joinTexts } from '#l10n/join-texts.ts';
import { useText } from '#l10n/use-text.tsx';
import { lunarDateText } from '#l10n/words/lunar-dates.ts';
import { termCountdownLine } from '#l10n/words/term-status.ts';
import { useReadings } from '#services/use-readings.ts';
import { useServices } from '#services/use-services.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { sceneLabel } from '#signs/words/scene-label.ts';
import { signListTitle } from '#signs/words/sign-texts.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { HexagramLinesGlyph } from '#ui/icons/hexagram-lines-glyph.tsx';
import { easeOut } from '#ui/motion/curves.ts';
import { zeroIfReducedMotion } from '#ui/motion/reduced-motion.ts';
import { useFollowed } from '#ui/motion/use-followed.ts';
import { Facts } from '#ui/text/facts.tsx';
import type { FactKind } from '../state/home-view.ts';
import { DayCard } from './day-card.tsx';
import styles from './full-extras.module.css';
import { HomeAtlasBar } from './home-atlas-bar.tsx';
import { useHome, useHomeViewLater } from './home-context.ts';
import { moonLine, pillarTileLines, type TileLines } from './moment-texts.ts';
import { SignSlip } from './sign-slip.tsx';

interface FullExtrasProps {
  /** A low window has less air. */
  readonly compact?: boolean;
  /** Shows where the day stands in the year. */
  readonly showsDay?: boolean;
}

/** The moment and the recent signs. */
export const FullExtras = memo(function FullExtras({ compact, showsDay }: FullExtrasProps) {
  const home = useHome();
  const { sound, shell } = useServices();
  // Both tiles take their lines from this one snapshot, so the pillars, the term and the moon
  // belong to the same moment.
  const { momentSnapshot } = useHomeViewLater();
  const text = useText();
  const type = useType();
  const readings = useReadings();
  // The rows are asked for with a limit of 3, while the count is read on its own, so the header
  // can speak of 12 cards above three rows.
  const signs = readings.newestOwnSigns(3);
  const count = readings.ownSignCount;
  // The haptic comes first, so the finger feels the tap before the panel starts to change.
  const openFact = (kind: FactKind) => {
    sound.selectionHaptic();
    home.panel.openFact(kind);
  };
  // With `compact` false the attribute must become undefined: React would write a plain false as
  // the text "false", and a style rule that asks whether `data-compact` is there would still
  // match.
  return (
    <div
      className={styles.extras}
      data-compact={compact || undefined}
      data-testid="home-full-extras"
    >
      <ExtraSection place={0}>
        <SectionHeader title={text('thisMomentLabel')} />
      </ExtraSection>
      <ExtraSection place={1}>
        <div className={styles.tiles}>
          <FactTile
            title={text('fourPillarsHeading')}
            lines={pillarTileLines(text, momentSnapshot)}
            onTap={() => openFact('pillars')}
            testId="home-tile-pillars"
          />
          <FactTile
            title={text('solarTermLabel')}
            lines={{
              first: termCountdownLine(text, momentSnapshot.termStatus),
              second: moonLine(text, momentSnapshot),
            }}
            onTap={() => openFact('term')}
            testId="home-tile-term"
          />
        </div>
      </ExtraSection>
      <ExtraSection place={2}>{showsDay ? <DayCard /> : <HomeAtlasBar />}</ExtraSection>
      <ExtraSection place={3}>
        <SectionHeader
          title={text('recentCardsTitle')}
          count={count > 0 ? text('cardsInAll', { count }) : undefined}
        />
      </ExtraSection>
      <ExtraSection place={4}>
        {signs.length > 0 ? (
          <div className={styles.signs}>
            {signs.map((sign) => (
              <RecentSign key={sign.id} sign={sign} />
            ))}
          </div>
        ) : (
          <p className={styles.empty} style={type.plain(13, { height: 1.5 })}>
            {text('noCardsYet')}
          </p>
        )}
      </ExtraSection>
      <ExtraSection place={5}>
        <Pressable
          className={styles.link}
          style={type.plain(13, { em: 0.08 })}
          testId="home-go-signs"
          onTap={() => shell.goToTab('shelf')}
        >
          {text('daybookLink')}
        </Pressable>
      </ExtraSection>
    </div>
  );
});

interface SectionHeaderProps {
  readonly title: string;
  readonly count?: string | undefined;
}

/**
 * Without a count the span is left out altogether; FullExtras passes undefined while there are no
 * signs, so the header shows no zero.
 */
function SectionHeader({ title, count }: SectionHeaderProps) {
  const type = useType();
  return (
    <h2 className={styles.header} style={type.plain(11.5, { em: 0.22 })}>
      {title}
      {count && (
        <span className={styles.count} style={type.plain(11.5, { em: 0.1 })}>
          {count}
        </span>
      )}
    </h2>
  );
}

interface FactTileProps {
  readonly title: string;
  /**
   * `first` is set at 16 in the display face and `second` at 12 in the plain one, so the main fact
   * of a tile belongs in `first`.
   */
  readonly lines: TileLines;
  readonly onTap: () => void;
  readonly testId: string;
}

function FactTile({ title, lines, onTap, testId }: FactTileProps) {
  const type = useType();
  return (
    <Pressable className={styles.tile} testId={testId} onTap={onTap}>
      <span className={styles.tileTitle} style={type.plain(11, { em: 0.18 })}>
        {title}
      </span>
      <span className={styles.tileFirst} style={type.display(16, { height: 1.25, em: 0.05 })}>
        <Facts>{lines.first}</Facts>
      </span>
      <span className={styles.tileSecond} style={type.plain(12, { height: 1.3, em: 0.04 })}>
        <Facts>{lines.second}</Facts>
      </span>
    </Pressable>
  );
}

function RecentSign({ sign }: { readonly sign: SignResult }) {
  const home = useHome();
  const text = useText();
  const type = useType();
  const { place } = sign.input;
  // The order here is the order on the row: date, scene, place. Trimming turns a place made of
  // spaces into an empty string before the three are joined.
  const about = [
    lunarDateText(text, sign.calendar.lunarDate),
    sceneLabel(text, sign.content.sceneName),
    place.trim(),
  ];
  // The slip in this row and the call that opens the result both get the entrance 'recent' and the
  // same sign, so keep the two in step when either changes.
  return (
    <Pressable
      className={styles.sign}
      press={{ scale: 1 }}
      testId={`home-recent-${sign.id}`}
      onTap={() => home.openCastResult(sign, { entrance: 'recent' })}
    >
      <span className={styles.glyph}>
        <HexagramLinesGlyph lines={sign.reading.lines} width={22} height={33} thickness={3} />
        <SignSlip entrance="recent" signId={sign.id} width={22} />
      </span>
      <span className={styles.signText}>
        <span style={type.serif(15, { height: 1.4 })}>
          <ChineseNames>{signListTitle(text, sign)}</ChineseNames>
        </span>
        <span className={styles.signAbout} style={type.plain(11.5, { height: 1.4 })}>
          <Facts>{joinTexts(text, about)}</Facts>
        </span>
      </span>
    </Pressable>
  );
}

interface ExtraSectionProps {
  /**
   * Position from the top, counted from 0; a section starts 36 ms after the one above it in the
   * 'stagger' mode.
   */
  readonly place: number;
  readonly children: ReactNode;
}

/**
 * Length of the whole staggered entrance. It fits six sections exactly: place 5 starts at 160 + 36
 * * 5 = 340 ms and takes 240 ms, which ends at 580. A place 6 would end at 616 and so would not be
 * fully opaque when the animation reaches 1.
 */
const staggerMs = 580;

/** Appears with the panel under a finger, or by itself, one section after another. */
function ExtraSection({ place, children }: ExtraSectionProps) {
  const { panel } = useHome();
  const { panelTracker, revealAnimation } = panel;
  const ref = useFollowed<HTMLDivElement>([panelTracker.value, revealAnimation], ({ style }) => {
    // Beside the plate the sections don't fade, so whatever an earlier layout wrote inline is
    // taken off again.
    if (panel.layout?.isSideBySide) {
      style.opacity = '';
      style.translate = '';
      return;
    }
    const { opacity, shift } = sectionLook();
    // At rest the inline styles are cleared rather than set to 1 and 0, which leaves the element
    // to its style sheet.
    style.opacity = opacity < 1 ? `${opacity}` : '';
    style.translate = shift > 0 ? `0 ${shift}px` : '';
  });

  function sectionLook(): { readonly opacity: number; readonly shift: number } {
    const position = panelTracker.value.value;
    switch (panel.revealMode) {
      case 'follow':
        // The fade hangs on the tracker's position alone: nothing shows up to 1.3, and the section
        // is opaque from 2 on. At 1.65 the easing gets (1.65 - 1.3) / 0.7 = 0.5.
        return { opacity: easeOut(clamp((position - 1.3) / 0.7, 0, 1)), shift: 0 };
      case 'out':
        return { opacity: clamp(revealAnimation.value, 0, 1), shift: 0 };
      case 'stagger': {
        // Time since this section's own start, negative while it still waits; the clamp below
        // turns that into opacity 0. With the animation at 0.5, 290 ms have gone by: place 0 is
        // 130 ms into its fade, place 5 is still 50 ms short of its start.
        const passedMs = revealAnimation.value * staggerMs - (160 + 36 * place);
        const opacity = easeOut(clamp(passedMs / 240, 0, 1));
        // The shift is tied to the eased opacity, so both end together: at opacity 0.75 the
        // section stands 2 px too low, at 1 it is in place.
        return { opacity, shift: zeroIfReducedMotion((1 - opacity) * 8) };
      }
    }
  }

  return <div ref={ref}>{children}</div>;
}
