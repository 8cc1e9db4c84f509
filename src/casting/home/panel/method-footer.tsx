/*
 * Renders the button under a method's page and wires its tap to the home state. MethodFooter reads
 * the current method from the view and hands over to the coin buttons, the daily pill or a general
 * pill; numbers and dial get no footer. The coin variant depends on the page step as well as on
 * the view, and coinFooterOf turns the two into one named case. No state is kept here: taps go to
 * home, coins or panel.
 */
import { type ReactNode, useRef } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { chineseNumeral } from '#l10n/words/chinese-numeral.ts';
import { useServices } from '#services/use-services.ts';
import { useListenable } from '#ui/use-value.ts';
import { coinFooterOf } from '../coins/coin-footer.ts';
import { CastPill, RerollButton } from '../inputs/cast-buttons.tsx';
import { isCastInputComplete } from '../state/cast-input.ts';
import { castModeOf } from '../state/home-view.ts';
import { useHome, useHomeView } from './home-context.ts';
import styles from './method-footer.module.css';
import { usePageStep } from './page-step.ts';
import { SignSlip } from './sign-slip.tsx';
import { useToastsAbove } from './use-toast-place.ts';

const pillWidth = 252;
const besideWidth = 196;

/** The button below a method's page that moves the cast on. */
export function MethodFooter() {
  const view = useHomeView();
  const { key } = castModeOf(view);
  const footer = useRef<HTMLElement>(null);
  useToastsAbove(footer);
  // This return has to stay below the hooks, because React needs the same hooks in the same order
  // on every render, whichever method is current.
  if (key === 'numbers' || key === 'dial') return null;
  return (
    <footer ref={footer} className={styles.footer}>
      <SignSlip entrance="pill" width={24} />
      {key === 'coins' ? <CoinButtons /> : key === 'daily' ? <DailyPill /> : <MethodPill />}
    </footer>
  );
}

function MethodPill() {
  const home = useHome();
  const view = useHomeView();
  const { key } = castModeOf(view);
  return (
    <CastPill
      width={pillWidth}
      enabled={isCastInputComplete(view.castInput, key)}
      testId="home-cast-pill"
      onTap={() => home.startCastFromPill()}
    />
  );
}

/** One draw a day: after it the button opens that one. */
function DailyPill() {
  const home = useHome();
  const text = useText();
  // While today is missing, no label is passed to the pill and a tap starts a cast; once it is
  // there, both label and tap switch to opening it.
  const { today } = home.dailyHistory();
  return (
    <CastPill
      width={pillWidth}
      {...(today && { label: text('dailyCardOpenToday') })}
      heedsLongPress={false}
      testId="home-cast-pill"
      onTap={() => {
        if (today) home.openCastResult(today, { entrance: 'pill' });
        else home.startCastFromPill();
      }}
    />
  );
}

function CoinButtons(): ReactNode {
  const home = useHome();
  const view = useHomeView();
  const text = useText();
  const step = usePageStep();
  // The step is one AnimatedValue that changes inside, so React doesn't notice its movement.
  // Without this subscription, step.value below could be out of date until the view next changes.
  useListenable(step);
  const { coins, panel } = home;
  const { sound } = useServices();
  const thrown = view.castInput.coins.length;
  const lineLabel = (line: number) =>
    text('coinTossLinePrompt', { lineNumeral: chineseNumeral(line), lineNumber: line });

  const footer = coinFooterOf(view, step.value);
  switch (footer) {
    case 'nothing':
      return null;
    case 'sixthInAir':
      return (
        <span className={styles.inAir} inert>
          <CastPill width={pillWidth} label={lineLabel(6)} onTap={() => {}} />
        </span>
      );
    // Both cases lead to step 2 and differ just in their label.
    case 'begin':
    case 'goOn':
      return (
        <CastPill
          width={pillWidth}
          label={text(footer === 'begin' ? 'coinsStartTossing' : 'coinsKeepTossing')}
          testId="home-coins-start"
          onTap={() => {
            sound.selectionHaptic();
            panel.goToStep(2);
          }}
        />
      );
    case 'toss':
      return (
        <CastPill
          width={panel.layout?.isSideBySide && view.coinsInHand ? 164 : pillWidth}
          label={lineLabel(thrown + 1)}
          heedsLongPress={false}
          testId="home-coins-toss"
          onTap={() => coins.tossNextLine()}
        />
      );
    // Both cases offer the reroll beside a narrower pill; the pill itself either casts or opens
    // the result.
    case 'cast':
    case 'open':
      return (
        <>
          <RerollButton label={text('coinsTossAgain')} onTap={() => coins.rerollCoins()} />
          {footer === 'cast' ? (
            <CastPill
              width={besideWidth}
              label={text('coinsFormHexagram')}
              testId="home-cast-pill"
              onTap={() => home.tryStartCast({ withCue: true })}
            />
          ) : (
            <CastPill
              width={besideWidth}
              label={text('viewThisCardAction')}
              testId="home-coins-open-sign"
              onTap={() => home.openCoinsResult()}
            />
          )}
        </>
      );
  }
}
