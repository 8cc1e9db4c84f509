/*
 * Shows, beside the paper, the card that it was opened from and a list of places to jump to.
 * ReadingPane works out from the sign which entries exist: one for each moving line, one for the
 * beginning, and one for each section that has something to say. It keeps no state of its own;
 * taps go out through the callbacks, and the current section comes back in as a prop. SmallCard
 * paints the card's front again at a small size.
 */
import type { CSSProperties, ReactNode } from 'react';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { contentLanguageOf } from '#l10n/content-language.ts';
import type { FixedMessageKey } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { hexagramLines } from '#signs/tables/hexagram-lines.ts';
import { localizedHexagramGloss } from '#signs/tables/hexagram-meanings.ts';
import { localizedHexagramName } from '#signs/tables/hexagrams.ts';
import { localizedLineTitle } from '#signs/words/line-title.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { HexagramLinesGlyph } from '#ui/icons/hexagram-lines-glyph.tsx';
import { Icon } from '#ui/icons/icon.tsx';
import { isShortWindow } from '#ui/layout/device-layout.ts';
import { useDeviceLayout } from '#ui/layout/use-device-layout.tsx';
import { paintFront } from '../card/drawing/paint-front.ts';
import { canvasDensity, FaceCanvas } from '../card/sign-card/face-canvas.tsx';
import { useFrontLayout } from '../card/sign-card/front-face.tsx';
import { cardSize } from '../card/viewer/full-sign-layout.ts';
import { localizedOriginLine } from '../deep/origin-line.ts';
import { type PaperSection, paperSections } from '../deep/paper-section.tsx';
import { PaperLayer } from './paper-layer.tsx';
import styles from './reading-pane.module.css';

interface ReadingPaneProps {
  readonly sign: SignResult;
  readonly titles: Readonly<Record<PaperSection, FixedMessageKey>>;
  /** The part that is being read. */
  readonly section: PaperSection | undefined;
  /** The sign can be asked about. */
  readonly hasAnswers: boolean;
  /**
   * Gets the number of a moving line, counted from 1.
   */
  readonly onLine: (line: number) => void;
  /** Without a part it is the beginning. */
  readonly onSection: (section: PaperSection | undefined) => void;
  /**
   * Called by the back button and by a tap on the small card alike.
   */
  readonly onClose: () => void;
}

/** Beside the paper: the card that it came from, its moving lines and its parts. */
export function ReadingPane(props: ReadingPaneProps) {
  const { sign, titles, section, hasAnswers, onLine, onSection, onClose } = props;
  const text = useText();
  const type = useType();
  // A short window only sets data-low on the column; the content stays the same, and the style
  // sheet decides what changes.
  const isLow = isShortWindow(useDeviceLayout());
  // The name follows the content language derived from the interface language, while the gloss and
  // the titles go through text.
  const content = contentLanguageOf(type.language);
  const { primary, changed, lines, movingLines } = sign.reading;
  const name = localizedHexagramName(content, primary);
  const glyph = { width: 32, height: 24, thickness: 3 };
  // Names only the sections that can be absent. One that is not listed here reads as undefined and
  // is therefore shown, so a new section appears without a change here.
  const isMissing: Partial<Record<PaperSection, boolean>> = {
    you: localizedOriginLine(text, sign) === undefined,
    ask: !hasAnswers,
  };
  // Filtering keeps the order of paperSections. With no origin line and no answers, both "you" and
  // "ask" drop out and the others close up.
  const shown = paperSections.filter((each) => !isMissing[each]);
  return (
    <PaperLayer kind="block" className={styles.pane}>
      <div
        className={styles.column}
        data-low={isLow || undefined}
        data-testid="paper-original-sign-pane"
      >
        <Pressable
          className={styles.back}
          style={type.plain(13)}
          testId="paper-back"
          onTap={onClose}
        >
          <Icon name="back" size={16} />
          {text('backAction')}
        </Pressable>
        <Pressable
          className={styles.sign}
          radius={16}
          testId="paper-open-original-sign"
          onTap={onClose}
        >
          <SmallCard sign={sign} />
          <span className={styles.about}>
            <span style={type.serif(20, { height: 1.3 })}>
              <ChineseNames>{name}</ChineseNames>
            </span>{' '}
            <span className={styles.gloss} style={type.plain(13, { height: 1.5 })}>
              {localizedHexagramGloss(text, primary)}
            </span>
          </span>
        </Pressable>
        <nav className={styles.navigation} data-testid="paper-reading-navigation">
          <div className={styles.glyphs}>
            <HexagramLinesGlyph {...glyph} lines={lines} marked={movingLines} />
            {changed && (
              <>
                <Icon name="forward" size={18} />
                <HexagramLinesGlyph {...glyph} lines={hexagramLines(changed.number)} />
              </>
            )}
          </div>
          {movingLines.map((line) => (
            <Entry key={line} testId={`paper-line-${line}`} onTap={() => onLine(line)}>
              {localizedLineTitle(text, line, lines[line - 1]!)}
            </Entry>
          ))}
          <div className={styles.gap} />
          <Entry isCurrent={section === undefined} onTap={() => onSection(undefined)}>
            <ChineseNames>{name}</ChineseNames>
          </Entry>
          {shown.map((each) => (
            <Entry
              key={each}
              isCurrent={section === each}
              testId={`paper-section-${each}`}
              onTap={() => onSection(each)}
            >
              {text(titles[each])}
            </Entry>
          ))}
        </nav>
      </div>
    </PaperLayer>
  );
}

interface EntryProps {
  /**
   * Left out for moving lines, which are places to jump to and are not marked as current. A false
   * value becomes undefined as well, so aria-current is absent rather than "false".
   */
  readonly isCurrent?: boolean;
  readonly testId?: string;
  readonly onTap: () => void;
  readonly children: ReactNode;
}

/**
 * Used for lines, the beginning and sections alike, so that they look and respond the same. The
 * press changes opacity only, as its scale stays at 1.
 */
function Entry({ isCurrent, testId, onTap, children }: EntryProps) {
  const type = useType();
  return (
    <Pressable
      className={styles.entry}
      style={type.plain(13, { height: 1.4 })}
      press={{ scale: 1, opacity: 0.7 }}
      aria-current={isCurrent || undefined}
      testId={testId}
      onTap={onTap}
    >
      {children}
    </Pressable>
  );
}

const smallWidth = 72;
/**
 * Width alone sets the scale, and the height follows from it, so the card keeps its proportions. A
 * card 360 wide, for example, would get a scale of 0.2, and a height of 600 would become 120.
 */
const smallScale = smallWidth / cardSize.width;
const smallCard = {
  '--scale': smallScale,
  inlineSize: smallWidth,
  blockSize: cardSize.height * smallScale,
} as CSSProperties;

/**
 * The layout comes from the same hook as the front face, so the small card is a scaled picture and
 * not a second design. The canvas density is asked for at twice the small scale, not at that of a
 * full-size card.
 */
function SmallCard({ sign }: { readonly sign: SignResult }) {
  const layout = useFrontLayout(sign);
  const { language } = useType();
  return (
    <span className={styles.card} style={smallCard}>
      <span className={styles.face}>
        <FaceCanvas
          density={canvasDensity(2 * smallScale)}
          paint={(pen) => paintFront(pen, layout, language)}
        />
      </span>
    </span>
  );
}
