/*
 * Draws the front of a sign's card on two stacked canvases and lays real elements over them:
 * buttons on the painted places, and the card's words as headings and paragraphs for readers. The
 * layout comes in as a prop, because the card that owns both faces also paints copies from it.
 * What stands still and the hexagrams are painted apart, so news from the reveal repaints the
 * second canvas alone. Whether the excerpt scrolls decides if its text is painted and spoken here
 * or left to the commentary laid over the face.
 */
import { useEffect, useMemo, useRef } from 'react';
import { homeTimeZoneOf } from '#calendar/day-keys.ts';
import { toZoneTime } from '#calendar/zone-clock.ts';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { pointBetween } from '#l10n/line-breaks.ts';
import { useText } from '#l10n/use-text.tsx';
import { openRoute } from '#services/routes.ts';
import { useServices } from '#services/use-services.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { hexagramShortTitle } from '#signs/tables/hexagram-meanings.ts';
import { useUiLanguage } from '#ui/controls/use-type.ts';
import { useWindowData } from '#ui/layout/window-data.tsx';
import readerStyles from '#ui/text/for-readers.module.css';
import { paintParagraph, paragraphGeneration } from '#ui/text/paragraph.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { useValue } from '#ui/use-value.ts';
import { useCardColors } from '../drawing/card-styles.ts';
import { frontWords } from '../drawing/card-words.ts';
import { type FrontLayout, layOutFront } from '../drawing/front-layout.ts';
import { paintFrontHexagrams, paintFrontStill } from '../drawing/paint-front.ts';
import type { HexagramReveal } from '../reveal/hexagram-reveal.ts';
import { Commentary } from './commentary.tsx';
import { FaceCanvas } from './face-canvas.tsx';
import styles from './sign-card.module.css';

/** The front of a sign's card, laid out for the language and text size on screen. */
export function useFrontLayout(sign: SignResult): FrontLayout {
  const text = useText();
  const language = useUiLanguage();
  const { textScale } = useWindowData();
  const scrollsCommentary = useServices().zone === 'cn';
  const colors = useCardColors();
  // The layout never reads this number. It is there to be a dependency: when it changes, the memo
  // runs again and the paragraphs are broken anew.
  const generation = useValue(paragraphGeneration);
  // biome-ignore lint/correctness/useExhaustiveDependencies: late fonts break lines elsewhere
  return useMemo(
    () =>
      layOutFront({
        words: frontWords(text, sign),
        reading: sign.reading,
        language,
        textScale,
        colors,
        scrollsCommentary,
      }),
    [text, sign, language, textScale, colors, scrollsCommentary, generation],
  );
}

/** Leads to the day of the cast, where the sign stands among what was kept. */
function useOpenDay({ id, input }: SignResult, backLabel: string): () => void {
  const { settings, platform } = useServices();
  return () => {
    // The day depends on the zone chosen here: a cast at 23:30 in one zone falls at 00:30 of the
    // next day in a zone an hour further east.
    const zoneId = homeTimeZoneOf(settings, platform.zone);
    const { year, month, day } = toZoneTime(input.instantMs, zoneId, platform.zone);
    void openRoute('day', { date: { year, month, day }, backLabel, focusSignId: id });
  };
}

interface FrontFaceProps {
  readonly sign: SignResult;
  /**
   * Has to be laid out from the same sign: places and excerpt come from here, while labels and
   * spoken words are made from the sign itself.
   */
  readonly layout: FrontLayout;
  readonly density: number;
  /**
   * The caller starts and disposes of it. The face only listens, paints its phases and asks for a
   * replay.
   */
  readonly reveal: HexagramReveal;
  /** Opens the paper; left out where signs have none. */
  readonly onRead?: (() => void) | undefined;
  /** Its pictures may come a frame later than the rest. */
  readonly comesUnseen: boolean;
}

export function FrontFace(props: FrontFaceProps) {
  const { sign, layout, density, reveal, onRead, comesUnseen } = props;
  const text = useText();
  const language = useUiLanguage();
  // Does nothing at first, so news from the reveal does no harm before the canvas has put its own
  // function here.
  const repaint = useRef(() => {});
  // The function is looked up at each call, not captured, so the listener can stay while the
  // canvas changes what the ref holds.
  useEffect(() => reveal.listen(() => repaint.current()), [reveal]);
  const paintStill = useMemo(
    () => (pen: Pen) => {
      const { excerpt } = layout;
      paintFrontStill(pen, layout, language);
      // A scrolling excerpt belongs to the commentary; painted here as well, a second copy would
      // stand still beneath it.
      if (!excerpt.scrolls) paintParagraph(pen, excerpt.paragraph, excerpt);
    },
    [layout, language],
  );
  // The phases are read whenever it paints, so this function stays the same while the reveal runs
  // and no render is needed for a new phase.
  const paintMoving = useMemo(
    () => (pen: Pen) => paintFrontHexagrams(pen, layout, reveal.phases, reveal),
    [layout, reveal],
  );
  const words = useMemo(() => frontWords(text, sign), [text, sign]);
  const { zone } = useServices();
  // The buttons reach beyond what is painted, to be easier to hit. The figure gains 12 on each
  // side, so 100 by 120 becomes 124 by 144; the day gains 16 above and below only. Each offset
  // must stay half of what the size gains, or the button is no longer centred.
  const { figure, column, day } = layout.places;
  const { excerpt } = layout;
  const openDay = useOpenDay(sign, words.name);
  const { movingLines, primary, changed } = sign.reading;
  // Without moving lines there is nothing to reveal again, and the replay button is left out.
  const changes = movingLines.length > 0;
  const spokenName = hexagramShortTitle(text, primary);
  return (
    <>
      <FaceCanvas density={density} paint={paintStill} comesUnseen={comesUnseen} />
      <FaceCanvas
        density={density}
        paint={paintMoving}
        repaintRef={repaint}
        comesUnseen={comesUnseen}
      />
      {zone === 'cn' && (
        <button
          type="button"
          className={styles.place}
          style={{ left: column.x, top: column.y, width: column.width, height: column.height }}
          aria-label={spokenName}
          data-testid="sign-open-hexagram"
          onClick={() => void openRoute('atlasHexagram', { number: primary.number })}
        />
      )}
      {changes && (
        <button
          type="button"
          className={styles.place}
          style={{
            left: figure.x - 12,
            top: figure.y - 12,
            width: figure.width + 24,
            height: figure.height + 24,
          }}
          aria-label={text('revealAgain', { hexagram: spokenName })}
          data-testid="sign-hexagram-replay"
          onClick={() => reveal.replay()}
        />
      )}
      <button
        type="button"
        className={styles.place}
        style={{ left: day.x, top: day.y - 16, width: day.width, height: day.height + 32 }}
        aria-label={words.spokenDay}
        data-testid="sign-date"
        onClick={openDay}
      />
      <div className={readerStyles.forReaders}>
        <h2>
          <ChineseNames>{words.gloss ?? words.ordinal}</ChineseNames>
          {pointBetween}
          {changed
            ? text('signChangeArrow', {
                fromName: spokenName,
                toName: hexagramShortTitle(text, changed),
              })
            : spokenName}
        </h2>
        {words.question && <p>{text('cardQuestionLine', { question: words.question.text })}</p>}
        <p>{words.theme}</p>
        {words.mark && <p>{words.mark.line}</p>}
        {words.footer && <p>{words.footer}</p>}
        {!excerpt.scrolls && (
          <>
            <h3>{words.excerptTitle}</h3>
            <p>{excerpt.text}</p>
            {excerpt.isTruncated && <p>{text('cardFullTextInRead')}</p>}
          </>
        )}
      </div>
      <Commentary
        layout={layout}
        density={density}
        title={words.excerptTitle}
        overview={words.overview}
        onRead={onRead}
      />
    </>
  );
}
