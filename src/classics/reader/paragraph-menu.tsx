/*
 * Shows a copy of a passage over the page, with its anchor, its revision and a button to copy its
 * words. `openParagraphMenu` pushes it as a see-through overlay; the component then measures the
 * copied passage and lets `arrangeMenu` settle top and height, while it works out left and width
 * itself. The scrim, a finished copy and a change of window size each dismiss the layer.
 */
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import type { ClassicParagraph } from '#backend/classics/classics-texts.ts';
import { clamp } from '#base/numbers.ts';
import { logFeatureUse } from '#base/usage-log.ts';
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { pushOverlayRoute } from '#ui/pages/page-routes.tsx';
import { showToast } from '#ui/sheets/toast.ts';
import { arrangeMenu, gap } from './menu-place.ts';
import { OldText, wordsToCopy } from './old-text.tsx';
import styles from './paragraph-menu.module.css';

interface ParagraphMenuProps {
  readonly paragraph: ClassicParagraph;
  readonly languageTag: string;
  /** Where it stands on the page. */
  readonly place: DOMRect;
}

export async function openParagraphMenu(props: ParagraphMenuProps): Promise<void> {
  logFeatureUse('paragraph_menu', 'open');
  await pushOverlayRoute(<ParagraphMenu {...props} />, {
    screen: 'classicParagraphMenu',
    opaque: false,
    enterMs: 200,
    exitMs: 160,
    fade: true,
  });
}

/**
 * The least distance, in pixels, that the card keeps from the sides of the window.
 */
const edge = 8;
const narrowest = 300;

/** A passage lifted off its page, with what can be done with it. */
function ParagraphMenu({ paragraph, languageTag, place }: ParagraphMenuProps) {
  const text = useText();
  const type = useType();
  const layer = useLayer();
  const { sound, platform } = useServices();
  const { size, padding, textScale } = useWindowData();
  // The ref keeps the size of the first render, as later arguments to `useRef` are ignored.
  // `place` was measured in that window and means nothing in another.
  const opened = useRef(size);
  // Nothing stands any more where it stood.
  useEffect(() => {
    const { width, height } = opened.current;
    if (size.width !== width || size.height !== height) layer?.dismiss();
  }, [size, layer]);

  const card = useRef<HTMLDivElement>(null);
  const [cardHeight, setCardHeight] = useState(0);
  // The first render reckons with a height of 0; measuring in a layout effect corrects that before
  // anything is painted. `scrollHeight` also counts what `maxHeight` cuts off, so the limit
  // doesn't falsify the measure.
  useLayoutEffect(() => setCardHeight(card.current!.scrollHeight), []);
  const { top, isAbove, longest } = arrangeMenu(place.top - 10, cardHeight, {
    highest: padding.top + edge,
    lowest: size.height - padding.bottom - gap,
    menuHeight: 46 + 48 * Math.max(1, textScale),
  });
  // A few columns are too narrow for lines.
  const width = Math.max(place.width + 28, Math.min(narrowest, size.width - 2 * edge));
  const middle = place.left + place.width / 2;
  // Centred on the passage, then pushed inside the window. In one 390 wide, a passage at 300 that
  // is 40 wide gets a card of 300: centred it would begin at 170, but the limit is 390 - 8 - 300 =
  // 82. The inner `Math.max` keeps that limit from falling below `edge` when the card is too wide.
  const left = clamp(middle - width / 2, edge, Math.max(edge, size.width - edge - width));

  const copy = async () => {
    logFeatureUse('paragraph_menu', 'copy');
    // Copies the passage in the characters it is shown in, without its label; a gap stays "□" in
    // the copy.
    const isCopied = await platform.clipboard.writeText(wordsToCopy(paragraph, languageTag));
    if (isCopied) sound.selectionHaptic();
    layer?.dismiss();
    showToast((words) => words(isCopied ? 'copiedNotice' : 'copyFailed'));
  };
  return (
    <>
      <button
        type="button"
        className={styles.scrim}
        aria-label={text('cancelAction')}
        tabIndex={-1}
        data-testid="classics-paragraph-scrim"
        onClick={() => layer?.dismiss()}
      />
      <div className={styles.lifted} style={{ left, width, top }} data-above={isAbove || undefined}>
        <div ref={card} className={styles.card} style={{ maxHeight: longest }}>
          <OldText {...{ paragraph, languageTag }} />
        </div>
        <div className={styles.menu} data-testid="classics-paragraph-menu">
          <h2 className={styles.anchor}>
            <span dir="ltr">{paragraph.anchor}</span>
            <span style={type.plain(11)}>rev {paragraph.revision}</span>
          </h2>
          <Pressable
            className={styles.copy}
            style={type.plain(14, { em: 0.04 })}
            testId="classics-paragraph-copy"
            onTap={() => void copy()}
          >
            {text('copySourceTextAction')}
          </Pressable>
        </div>
      </div>
    </>
  );
}
