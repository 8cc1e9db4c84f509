/*
 * Shows a chosen sign with its title, card, actions and a text on its hexagram. `SignDetailPane`
 * takes the current readings and keys `Pane` by their scope, so another scope starts with fresh
 * state. `Pane` derives one scale from the measured room and hands it, with the sign and a lookup
 * of face states, to `useSignCard`, which supplies the props of both card and action bar. The face
 * state it returns also decides what a tap on the card does.
 */
import { useCallback, useEffect, useMemo, useState } from 'react';
import { logUsage } from '#base/usage-log.ts';
import { contentLanguageOf } from '#l10n/content-language.ts';
import { useText } from '#l10n/use-text.tsx';
import { openSignViewer } from '#services/sign-viewer.ts';
import { useReadings } from '#services/use-readings.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { hexagramOverviewText } from '#signs/tables/hexagram-meanings.ts';
import { localizedHexagramName } from '#signs/tables/hexagrams.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import { useType } from '#ui/controls/use-type.ts';
import { useIsTabletopPosture } from '#ui/layout/use-device-layout.tsx';
import { useSize } from '#ui/layout/use-size.ts';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { useMotionSettings } from '#ui/motion/activity.tsx';
import { SwitchingContent } from '#ui/motion/switching-content.tsx';
import { CardShape } from '../sign-card/card-shape.ts';
import { SignPageCard } from '../sign-card/sign-page-card.tsx';
import { isOnControl } from './card-taps.ts';
import { cardBox, cardSize } from './full-sign-layout.ts';
import { SignActionBar } from './sign-action-bar.tsx';
import styles from './sign-detail-pane.module.css';
import { SignFaceState } from './sign-face-state.ts';
import { useNoteOnPage } from './use-note-on-page.ts';
import { useSignCard } from './use-sign-card.ts';

interface SignDetailPaneProps {
  readonly sign: SignResult;
  /** The list beside the pane; the card opens among them. */
  readonly signs: readonly SignResult[];
  /**
   * Goes both to the card here and to the viewer opened from it, so changes made in either are
   * reported.
   */
  readonly onChanged?: () => void;
}

/**
 * Only reckoned with, not set on the bar: if the bar's real height changes, this has to follow.
 */
const barHeight = 72;

/** A sign beside the list that it was chosen from: its card, what can be done, and what it says. */
export function SignDetailPane(props: SignDetailPaneProps) {
  const readings = useReadings();
  // A note that is open stays with whoever was signed in then.
  return <Pane key={readings.scope} {...props} readings={readings} />;
}

interface PaneProps extends SignDetailPaneProps {
  readonly readings: ScopeReadings;
}

/**
 * The sums below mirror the margins and heights set in the markup; a change to one needs the
 * other.
 */
function Pane({ sign, signs, readings, onChanged }: PaneProps) {
  const type = useType();
  const { padding, textScale, keyboardHeight } = useWindowData();
  const isTabletop = useIsTabletopPosture();
  const { active } = useMotionSettings();
  const [ref, size] = useSize<HTMLDivElement>();
  // One map for as long as the pane lives, filled in place without a render. A sign that is chosen
  // again finds its face as it was left.
  const [faces] = useState(() => new Map<string, SignFaceState>());
  // Makes a face when first asked and returns that same one afterwards, so it can be called during
  // a render. Its identity is stable because the map never changes.
  const faceOf = useCallback(
    (signId: string) => {
      const face = faces.get(signId) ?? new SignFaceState();
      faces.set(signId, face);
      return face;
    },
    [faces],
  );

  const above = isTabletop ? Math.max(padding.top, 16) : 32;
  // Grows with the text: at a text scale of 1 the line needs 36.4, so 44 holds; at 1.5 it needs
  // 54.6 and gets it.
  const titleHeight = Math.max(isTabletop ? 28 : 44, 1.3 * 28 * textScale);
  const gap = isTabletop ? 12 : 24;
  const { width: room, height } = size ?? { width: 400, height: 800 };
  // The height left for the card if the bar is to stay in view as well. With 800, no padding and a
  // text scale of 1, that is 800 - 32 - 44 - 24 - 24 - 72 - 24 = 580. Just the tabletop posture
  // fits the card to it.
  const lowest = height - above - titleHeight - gap - 24 - barHeight - 24 - padding.bottom;
  const fitting = isTabletop ? (Math.max(1, lowest) * cardSize.width) / cardSize.height : 360;
  // Leaves 20 on either side. The lower bounds of 1, here and in `fitting`, keep the scale above
  // zero when there is no room.
  const width = Math.min(360, Math.max(1, room - 40), fitting);
  const scale = width / cardSize.width;
  // A bar that the edge would cut begins below it instead.
  const cardBottom = above + titleHeight + gap + cardSize.height * scale;
  const isCut = height > cardBottom + 24 && height < cardBottom + 24 + barHeight;
  // With the card ending at 600 and a height of 650, the bar would span 624 to 696 and be cut. A
  // gap of 74 starts it at 674, which is 24 below the edge.
  const gapBeforeBar = isCut ? height - cardBottom + 24 : 24;

  // The shape stays the same object, and a new scale is set on it after the render.
  const shape = useMemo(() => new CardShape(), []);
  useEffect(() => shape.set({ scale }), [shape, scale]);

  const own = useSignCard({
    sign,
    readings,
    faceOf,
    source: 'shelf',
    restScale: scale,
    onChanged,
  });
  const { face } = own;
  useNoteOnPage(ref, face);
  // Another card is looked at: the note on this one is done.
  useEffect(() => () => face.closeNotePanel(), [face]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another sign is another view
  useEffect(() => {
    // Logged when the pane becomes active or the sign changes. Turning the card over doesn't count
    // as another view.
    if (active) logUsage('sign_view', { face: face.showsBack ? 'back' : 'front', source: 'shelf' });
  }, [active, sign.id]);

  // Each tap does one thing. With a note open, the first closes it and leaves the back up, the
  // second turns the card to its front, and the third opens the viewer. Taps on the card's own
  // controls are left to them.
  function tap(event: React.MouseEvent): void {
    if (isOnControl(event)) return;
    if (face.noteIsOpen) face.closeNotePanel();
    else if (face.showsBack) face.turnToFrontUnlessNote();
    else void openSignViewer(sign, { signs, source: 'shelf', flies: false, onChanged });
  }

  const text = useText();
  // The title goes by the content language, while the text below the bar comes from the
  // interface's `text`.
  const content = contentLanguageOf(type.language);
  const { primary } = sign.reading;
  return (
    <div
      ref={ref}
      className={styles.pane}
      style={{ scrollPaddingBottom: keyboardHeight }}
      data-testid="shelf-detail-scroll"
    >
      <h2
        className={styles.title}
        style={{
          ...type.display(22, { weight: 700, height: 1.2, em: 0.2 }),
          marginBlock: `${above}px ${gap}px`,
          minHeight: titleHeight,
        }}
      >
        {localizedHexagramName(content, primary)}
      </h2>
      <SwitchingContent
        identity={sign.id}
        className={styles.card}
        style={{ width, height: cardSize.height * scale }}
        slide={0}
        inMs={240}
        outMs={240}
      >
        {/* biome-ignore lint/a11y: the same stands on the buttons of the card and below it */}
        <div
          className={styles.scaled}
          style={{ ...cardBox, scale: `${scale}` }}
          data-testid="shelf-open-full-sign"
          onClick={tap}
        >
          <SignPageCard key={sign.id} {...own.cardProps(sign)} shape={shape} />
        </div>
      </SwitchingContent>
      <div style={{ marginBlockStart: gapBeforeBar, alignSelf: 'stretch' }}>
        <SignActionBar {...own.barProps} />
      </div>
      <p
        className={styles.overview}
        style={type.serif(17, { height: 1.8 })}
        data-testid="shelf-detail-summary"
      >
        {hexagramOverviewText(text, primary)}
      </p>
    </div>
  );
}
