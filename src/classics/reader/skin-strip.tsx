/*
 * Shows a round button with three colours of the current skin and, while open, a row of choices
 * with one for each skin kind. Whether it is open is the only state kept here. Choosing, leaving,
 * pressing or focusing elsewhere, scrolling on and a new window size all fold the row. The skin
 * itself belongs to the appearance service: choosing hands the new kind over, and the button and
 * the row follow the value read back from there.
 */
import { type RefObject, useCallback, useEffect, useRef, useState } from 'react';
import { logFeatureUse } from '#base/usage-log.ts';
import { useText } from '#l10n/use-text.tsx';
import { keepChange } from '#services/keep-change.ts';
import { useServices } from '#services/use-services.ts';
import { cssColor } from '#ui/color/color.ts';
import { ChoiceRow } from '#ui/controls/choice-row.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { SkinSwatch } from '#ui/controls/settings/settings-rows.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { useLeaveGuard } from '#ui/pages/layer-host.tsx';
import { skinKinds, skinNames } from '#ui/skin/skin-names.ts';
import { type SkinType, skinNamed } from '#ui/skin/skins.ts';
import { useValue } from '#ui/use-value.ts';
import styles from './reader.module.css';

/** People who scroll on have seen enough of the skins. */
const longestScroll = 4;

/** Three dots that unfold into all skins. The one chosen is the whole app's. */
export function SkinStrip({ scroller }: { readonly scroller: RefObject<HTMLElement | null> }) {
  const text = useText();
  const type = useType();
  const { appearance, sound } = useServices();
  const shown = useValue(appearance.skin);
  // During a blend the skin it leads to counts already, so the dots and the selected choice don't
  // wait for its end.
  const skin = shown.blend?.to ?? shown;
  const [isOpen, setOpen] = useState(false);
  const element = useRef<HTMLDivElement>(null);
  useLeaveGuard(
    useCallback(() => {
      // The answer rests on the state before this call: false when the row was open and is folded
      // now, true when there was nothing to fold.
      setOpen(false);
      return !isOpen;
    }, [isOpen]),
  );
  useEffect(() => {
    if (!isOpen) return;
    const close = ({ target }: Event) => {
      // The button is inside the element too. If pressing it counted as outside, the press would
      // fold the row and the tap after it would unfold it again.
      if (!element.current!.contains(target as Node)) setOpen(false);
    };
    const page = scroller.current!;
    const { scrollLeft, scrollTop } = page;
    const closeFarther = () => {
      // Measured in a straight line from where the page stood on opening, not from the last event:
      // 4 pixels down keep the row, 3 down and 3 across make about 4.2 and fold it.
      const way = Math.hypot(page.scrollLeft - scrollLeft, page.scrollTop - scrollTop);
      if (way > longestScroll) setOpen(false);
    };
    // Capturing hears the press even where an element inside stops it from bubbling. Removal needs
    // the same flag, or the listener would stay.
    document.addEventListener('pointerdown', close, { capture: true });
    document.addEventListener('focusin', close);
    page.addEventListener('scroll', closeFarther, { passive: true });
    return () => {
      page.removeEventListener('scroll', closeFarther);
      document.removeEventListener('pointerdown', close, { capture: true });
      document.removeEventListener('focusin', close);
    };
  }, [isOpen, scroller]);
  const { width, height } = useWindowData().size;
  // biome-ignore lint/correctness/useExhaustiveDependencies: a phone that is turned
  useEffect(() => setOpen(false), [width, height]);

  const choose = (kind: SkinType) => {
    setOpen(false);
    // Tapping the skin in use only folds the row: no haptic, no log entry and nothing to keep.
    if (kind === skin.kind) return;
    sound.selectionHaptic();
    logFeatureUse('classic_skin', 'change');
    void keepChange(appearance.setSkin(kind));
  };
  return (
    <div ref={element}>
      <Pressable
        className={styles.skinButton}
        shape="circle"
        aria-label={text('finishTitle')}
        aria-expanded={isOpen}
        testId="classics-skin-button"
        onTap={() => setOpen(!isOpen)}
      >
        {[skin.shade, skin.accent, skin.seal].map((color, place) => (
          <span key={place} style={{ background: cssColor(color) }} />
        ))}
      </Pressable>
      {isOpen && (
        <ChoiceRow
          label={text('finishTitle')}
          choices={skinKinds.map((kind) => ({
            value: kind,
            label: (
              <>
                <SkinSwatch previewSkin={skinNamed(kind)} selected={kind === skin.kind} />
                {text(skinNames[kind])}
              </>
            ),
            testId: `classics-skin-${kind}`,
          }))}
          chosen={skin.kind}
          onChoose={choose}
          className={styles.skinStrip}
          choiceClass={styles.skin}
          choiceStyle={type.plain(10.5, { height: 1.3 })}
          arrowsOnlyMove
          testId="classics-skin-strip"
        />
      )}
    </div>
  );
}
