/*
 * Shows the current guidance as a title, a line below it and a round action button, inside a frame
 * that can be moved aside to hide it for the day. GuidanceCard listens to the home view and passes
 * flat props to two memoized parts, which are drawn again when one of those props or something
 * they listen to changes. A tap on the heading changes the panel's stage, a tap on the subtitle
 * may follow a link, and the round button lets the home state carry out the guidance. The title is
 * fitted to its measured width and measured again when fonts arrive.
 */
import { memo, useLayoutEffect, useReducer } from 'react';
import type { GuidanceTarget } from '#guidance/choose-guidance.ts';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import type { FixedMessageKey } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import { classNames } from '#ui/controls/class-names.ts';
import { FittedText } from '#ui/controls/fitted-text.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { atMost, useType } from '#ui/controls/use-type.ts';
import { useSize } from '#ui/layout/use-size.ts';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { AnimatedText } from '#ui/motion/animated-text.tsx';
import { SwitchingContent } from '#ui/motion/switching-content.tsx';
import { ownLettersArrived } from '#ui/text/app-fonts.ts';
import { ForwardChevron } from '#ui/text/chevrons.tsx';
import { isCjkLanguage } from '#ui/text/font-fallback.ts';
import readerStyles from '#ui/text/for-readers.module.css';
import { cssOf } from '#ui/text/text-style.ts';
import { isSplit } from '../plate/home-dial-layout.ts';
import type { HomeDialState } from '../state/home-dial-state.ts';
import { type GuidanceResult, shownGuidance } from '../state/home-guidance.ts';
import styles from './guidance-card.module.css';
import { Hideable } from './hideable.tsx';
import { useHome, useHomeView } from './home-context.ts';
import { SignSlip } from './sign-slip.tsx';
import { fitHomeTitle } from './title-fitter.ts';
import { useHintLink } from './use-hint-link.ts';
import { useHintSources } from './use-hint-sources.ts';

/** What there is of today, and what to do next. */
export function GuidanceCard() {
  const home = useHome();
  // `canHide` is split off because it matters to the frame alone; the rest goes on as props to
  // both memoized parts.
  const { canHide, ...guidance } = shownGuidance(useHomeView(), useText(), useHintSources());
  const { sound } = useServices();
  const hide = () => {
    sound.selectionHaptic();
    home.hints.hideForToday();
  };
  // stepsOf makes a new object at each call, but it is spread into single booleans, so the shallow
  // comparison of memo still finds equal props. Passed as one object it would defeat the memo.
  return (
    <Hideable offset={home.panel.cardOffset} onHide={canHide ? hide : undefined}>
      <div className={styles.card}>
        <GuidanceText {...guidance} {...stepsOf(home)} />
        <GuidanceAction {...guidance} />
      </div>
    </Hideable>
  );
}

/** What a screen reader adds to the link. */
const linkHints: Partial<Record<GuidanceTarget, FixedMessageKey>> = {
  natalEdit: 'natalFormOpenHint',
  natalView: 'natalPageOpenHint',
};

interface PanelSteps {
  readonly hasSizes: boolean;
  readonly isOpen: boolean;
}

/**
 * The heading can resize the panel only when a layout is known, plate and panel are not split, and
 * the layout is not compact and squat. Otherwise GuidanceText draws it as a plain block.
 */
const stepsOf = ({ panel }: HomeDialState): PanelSteps => ({
  hasSizes: panel.layout !== undefined && !isSplit(panel.layout) && !panel.layout.isCompactSquat,
  isOpen: panel.stage !== 'small',
});

type ShownGuidance = Omit<GuidanceResult, 'canHide'>;

const GuidanceText = memo(function GuidanceText(props: ShownGuidance & PanelSteps) {
  const { title, spokenTitle, subtitle, target, hasSizes, isOpen } = props;
  const { panel } = useHome();
  const text = useText();
  const type = useType();
  const { sound } = useServices();
  const follow = useHintLink(target);

  // The stage is read at the moment of the tap, not from the props. From 'small' or 'full' the
  // panel goes to 'mid', and from 'mid' back to 'small', so two taps on a full panel make it
  // small.
  const togglePanel = () => {
    sound.selectionHaptic();
    panel.setPanelStage(panel.stage === 'small' || panel.stage === 'full' ? 'mid' : 'small');
  };
  // Shared by the plain subtitle and the linked one. One of the two is drawn at a time, so the
  // test id stays unique.
  const look = { style: type.plain(12.5, { height: 1.3, em: 0.08 }), testId: 'home-subtitle' };
  const linkHint = linkHints[target];
  // HomeTitle is hidden from screen readers, and `spokenTitle` stands in for it. A subtitle
  // without a link belongs to the heading and is part of its tap area.
  const words = (
    <>
      <HomeTitle title={title} />
      <span className={readerStyles.forReaders}>{spokenTitle}</span>
      {!follow && (
        <AnimatedText
          text={subtitle}
          className={styles.subtitle}
          inMs={160}
          outMs={80}
          inTurn
          maxLines={6}
          {...look}
        />
      )}
    </>
  );
  // A linked subtitle stands outside the heading, since one pressable inside another would mix up
  // their taps. Targets without an entry in `linkHints` get no description.
  return (
    <div className={styles.text}>
      {hasSizes ? (
        <Pressable
          className={styles.heading}
          press={{ scale: 1 }}
          aria-expanded={isOpen}
          onTap={togglePanel}
        >
          {words}
        </Pressable>
      ) : (
        <div className={styles.heading}>{words}</div>
      )}
      {follow && (
        <Pressable
          className={classNames(styles.subtitle, styles.link)}
          aria-description={linkHint && text(linkHint)}
          onTap={() => void follow()}
          {...look}
        >
          <SwitchingContent identity={subtitle}>
            <ChineseNames>{subtitle}</ChineseNames>
            {'\u00a0'}
            <ForwardChevron />
          </SwitchingContent>
        </Pressable>
      )}
    </div>
  );
});

const GuidanceAction = memo(function GuidanceAction({ action, actionLabel }: ShownGuidance) {
  const home = useHome();
  const text = useText();
  const type = useType();
  // The home state works out by itself what to do, so the tap passes nothing on. For 'openSign'
  // the spoken label differs from the visible one.
  return (
    <Pressable
      className={styles.action}
      shape="circle"
      press={{ scale: 0.94 }}
      aria-label={action === 'openSign' ? text('viewThisCardAction') : actionLabel}
      data-action={action}
      testId="home-action"
      onTap={() => home.followGuidance()}
    >
      <SignSlip entrance="button" width={24} />
      <SwitchingContent identity={actionLabel} alignment="center center">
        <FittedText
          className={styles.label}
          style={
            isCjkLanguage(type.language)
              ? type.serif(20, { height: 1 })
              : type.plain(20, { height: 1, weight: 500 })
          }
        >
          <ChineseNames>{actionLabel}</ChineseNames>
        </FittedText>
      </SwitchingContent>
    </Pressable>
  );
});

/** The largest text on the screen, as large as its place allows. */
function HomeTitle({ title }: { readonly title: string }) {
  const { language } = useType();
  const { textScale } = useWindowData();
  const [box, size] = useSize<HTMLDivElement>();
  // The count itself is of no use; raising it forces a new render, and with it a new fitting of
  // the title.
  const [, measureAgain] = useReducer((count: number) => count + 1, 0);
  // Letters of another font have other widths, so the title is fitted again once they have
  // arrived. What the call returns serves React as the effect's cleanup.
  useLayoutEffect(() => ownLettersArrived(box.current!, measureAgain), [box]);
  // Until the box has been measured, a width of 240 stands in, so the first render already has a
  // title.
  const fitted = fitHomeTitle(title, { language, textScale, maxWidth: size?.width ?? 240 });
  // The colour is dropped from the inline style, where it would win over the one from the style
  // sheet.
  const { color: _, ...style } = fitted.style;
  return (
    <div ref={box} aria-hidden="true">
      <AnimatedText
        text={fitted.text}
        className={styles.title}
        // In a narrow window the largest letters would leave no room for the names of a change.
        style={atMost('6.6vw', cssOf(style))}
        maxLines={language.startsWith('zh') ? 2 : 5}
        testId="home-title"
      />
    </div>
  );
}
