/*
 * Shows the sheet in which a name and a short seal text are written, with a live preview of the
 * seal. Until the seal is edited by hand it follows the name as a suggestion. Carving stores both
 * in the settings and then closes the layer with the seal and the place of its preview, which
 * becomes the answer of openSealNameSheet. Cancelling dismisses the layer without storing
 * anything.
 */
import { useId, useRef, useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { keepChange } from '#services/keep-change.ts';
import { useServices } from '#services/use-services.ts';
import { FittedText } from '#ui/controls/fitted-text.tsx';
import { GlyphTile } from '#ui/controls/glyph-tile.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { inHeader, useType } from '#ui/controls/use-type.ts';
import { paintDashedPlaceholder } from '#ui/icons/glyph-painters.ts';
import { Painted } from '#ui/icons/painted.tsx';
import { SwitchingContent } from '#ui/motion/switching-content.tsx';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { pushSheetRoute } from '#ui/sheets/sheet-route.tsx';
import { SheetSurface } from '#ui/sheets/sheet-surface.tsx';
import { useSkin } from '#ui/skin/use-skin.ts';
import styles from './name-seal-sheet.module.css';
import { SealField } from './seal-field.tsx';
import { isValidSealText, longestName, longestSeal, suggestSealText } from './seal-text.ts';

/** The seal is kept by then; it flies from where it was shown. */
export interface NameSealResult {
  readonly seal: string;
  /**
   * In viewport coordinates, measured while the sheet is still open.
   */
  readonly previewRect: DOMRect;
}

/** Lets people carve the seal that stands for them; gives nothing when they left it as it was. */
export const openSealNameSheet = (): Promise<NameSealResult | undefined> =>
  pushSheetRoute<NameSealResult>(
    <SheetSurface horizontalPadding={18}>
      <NameSealSheet />
    </SheetSurface>,
    { screen: 'sealName', surface: 'paper', tall: true, barrier: 0 },
  );

/**
 * Shared by the tile and the empty placeholder, so the preview keeps its size when one replaces
 * the other.
 */
const previewSide = 96;

function NameSealSheet() {
  const { settings } = useServices();
  const text = useText();
  const type = useType();
  const layer = useLayer();
  const preview = useRef<HTMLDivElement>(null);
  const sealField = useRef<HTMLInputElement>(null);
  const [name, setName] = useState(settings.displayName ?? '');
  // A kept seal goes before a suggestion. Without one, the name "maria luz" starts the field with
  // "ML".
  const [seal, setSeal] = useState(() => settings.sealName ?? suggestSealText(name));
  // A kept seal counts as written by hand, so that a change of name doesn't replace it.
  const [isTyped, setIsTyped] = useState(settings.sealName !== undefined);
  const [isStoring, setIsStoring] = useState(false);
  const [isCarved, setIsCarved] = useState(false);
  // State without a setter holds the value from the first render, so storing goes by the scope in
  // which the sheet was opened, even if pageScope has changed since.
  const [openedIn] = useState(settings.pageScope);
  const titleId = useId();

  const rename = (written: string) => {
    setName(written);
    if (!isTyped) setSeal(suggestSealText(written));
  };
  // There is no way back to suggestions while the sheet is open: a seal field that has been
  // emptied stays empty however the name changes.
  const retype = (written: string) => {
    setIsTyped(true);
    setSeal(written);
  };
  const carveSeal = async () => {
    // Enter in the seal field comes here without passing the button, so its enabled state isn't
    // enough. While storing goes on, a second call does nothing; after success isStoring stays
    // true, which also covers the time the sheet takes to close.
    if (!isValidSealText(seal) || isStoring) return;
    setIsStoring(true);
    // One after the other and with the same scope: the seal is written only once the name has
    // been.
    const store = async () => {
      const scope = settings.goingOn(openedIn);
      await settings.setDisplayName(name, scope);
      await settings.setSealName(seal, scope);
    };
    // When the change wasn't kept, the sheet stays open with both texts, and carving can be tried
    // again.
    if (!(await keepChange(store()))) {
      setIsStoring(false);
      return;
    }
    setIsCarved(true);
    // Has to come before the layer closes, as the flight starts from this rectangle. The preview's
    // box is there for as long as the sheet is, whichever of the two contents it holds.
    const previewRect = preview.current!.getBoundingClientRect();
    layer?.close({ seal: seal.trim(), previewRect } satisfies NameSealResult);
  };

  // An invalid text becomes an empty one, which both disables the carve button and brings up the
  // placeholder.
  const shown = isValidSealText(seal) ? seal.trim() : '';
  return (
    <section className={styles.sheet} aria-labelledby={titleId} data-testid="seal-name-sheet">
      <header className={styles.header}>
        <Pressable
          className={styles.cancel}
          style={inHeader(type.plain(15, { em: 0.1 }))}
          testId="seal-name-cancel"
          onTap={() => layer?.dismiss()}
        >
          {text('cancelAction')}
        </Pressable>
        <h2 id={titleId} className={styles.title} style={type.display(17, { em: 0.14 })}>
          <FittedText>{text('nameSealTitle')}</FittedText>
        </h2>
        <Pressable
          className={styles.carve}
          style={inHeader(type.plain(15, { em: 0.1 }))}
          enabled={shown !== ''}
          testId="seal-name-carve"
          onTap={() => void carveSeal()}
        >
          {text('sealCarve')}
        </Pressable>
      </header>
      <div ref={preview} className={styles.preview} data-carved={isCarved || undefined}>
        <SealPreview seal={shown} />
      </div>
      <p className={styles.hint} style={type.plain(11.5, { height: 1.5, em: 0.06 })}>
        {text('sealLayoutHint')}
      </p>
      <SealField
        label={text('sealNameField')}
        note={text('sealLengthLimit')}
        value={name}
        longest={longestName}
        style={type.plain(17)}
        enterKeyHint="next"
        testId="seal-name-name-field"
        onChange={rename}
        onEnter={() => sealField.current?.focus()}
      />
      <SealField
        ref={sealField}
        label={text('sealTextLabel')}
        note={text('sealLengthShort')}
        value={seal}
        longest={longestSeal}
        withoutSpaces
        style={type.serif(17, { height: 1.2 })}
        enterKeyHint="done"
        testId="seal-name-seal-field"
        onChange={retype}
        onEnter={() => void carveSeal()}
      />
    </section>
  );
}

/**
 * The seal is also the identity of the content, so each different text fades in as a new one,
 * while a rename that leaves the seal alone moves nothing.
 */
function SealPreview({ seal }: { readonly seal: string }) {
  const text = useText();
  const skin = useSkin();
  return (
    <SwitchingContent identity={seal} slide={0} startScale={1.04} inMs={160} outMs={160}>
      {seal ? (
        <div role="img" aria-label={text('nameSealValue', { sealText: seal })}>
          <GlyphTile
            text={seal}
            size={previewSide}
            color={skin.seal}
            sealStyle
            testId="seal-name-preview"
          />
        </div>
      ) : (
        <EmptySeal />
      )}
    </SwitchingContent>
  );
}

/**
 * The colour is read from the canvas's own computed style, so the stylesheet decides it.
 */
const paintEmptySeal = (pen: CanvasRenderingContext2D, size: { width: number; height: number }) =>
  paintDashedPlaceholder(pen, size, getComputedStyle(pen.canvas).color);

const EmptySeal = () => (
  <Painted
    className={styles.empty}
    width={previewSide}
    height={previewSide}
    paint={paintEmptySeal}
  />
);
