import { useLayoutEffect, useReducer } from 'react';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import { FittedText } from '#ui/controls/fitted-text.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { useSize } from '#ui/layout/use-size.ts';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { AnimatedText } from '#ui/motion/animated-text.tsx';
import { SwitchingContent } from '#ui/motion/switching-content.tsx';
import { fontsArrived } from '#ui/text/app-fonts.ts';
import { isCjkLanguage } from '#ui/text/font-fallback.ts';
import readerStyles from '#ui/text/for-readers.module.css';
import { cssOf } from '#ui/text/text-style.ts';
import { isSplit } from '../plate/home-dial-layout.ts';
import { shownGuidance } from '../state/home-guidance.ts';
import styles from './guidance-card.module.css';
import { useHome, useHomeView } from './home-context.ts';
import { SignSlip } from './sign-slip.tsx';
import { fitHomeTitle } from './title-fitter.ts';

/** What there is of today, and what to do next. */
export function GuidanceCard() {
  const home = useHome();
  const view = useHomeView();
  const text = useText();
  const type = useType();
  const { title, spokenTitle, subtitle, action, actionLabel } = shownGuidance(view, text);
  const { panel } = home;
  const { sound } = useServices();

  const togglePanel = () => {
    sound.selectionHaptic();
    panel.setPanelStage(panel.stage === 'small' || panel.stage === 'full' ? 'mid' : 'small');
  };
  const act = () => {
    if (action === 'cast') home.startCastFromPill();
    else home.openTodaySign();
  };
  const words = (
    <>
      <HomeTitle title={title} />
      <span className={readerStyles.forReaders}>{spokenTitle}</span>
      <AnimatedText
        text={subtitle}
        className={styles.subtitle}
        style={type.plain(12.5, { height: 1.3, em: 0.08 })}
        maxLines={4}
        testId="home-subtitle"
      />
    </>
  );
  const hasSizes = panel.layout && !isSplit(panel.layout) && !panel.layout.isCompactSquat;
  const label = action === 'openSign' ? text('viewThisCardAction') : actionLabel;
  return (
    <div className={styles.card}>
      {hasSizes ? (
        <Pressable
          className={styles.text}
          press={{ scale: 1 }}
          aria-expanded={panel.stage !== 'small'}
          onTap={togglePanel}
        >
          {words}
        </Pressable>
      ) : (
        <div className={styles.text}>{words}</div>
      )}
      <Pressable
        className={styles.action}
        shape="circle"
        press={{ scale: 0.94 }}
        aria-label={label}
        data-action={action}
        testId="home-action"
        onTap={act}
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
    </div>
  );
}

/** The largest text on the screen, as large as its place allows. */
function HomeTitle({ title }: { readonly title: string }) {
  const { language } = useType();
  const { textScale } = useWindowData();
  const [box, size] = useSize<HTMLDivElement>();
  const [, measureAgain] = useReducer((count: number) => count + 1, 0);
  useLayoutEffect(() => fontsArrived.listen(measureAgain), []);
  const fitted = fitHomeTitle(title, { language, textScale, maxWidth: size?.width ?? 240 });
  const { color: _, ...style } = fitted.style;
  return (
    <div ref={box} aria-hidden="true">
      <AnimatedText
        text={fitted.text}
        className={styles.title}
        style={cssOf(style)}
        maxLines={isCjkLanguage(language) ? 2 : 3}
        testId="home-title"
      />
    </div>
  );
}
