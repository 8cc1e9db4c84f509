/*
 * Ties the home screen's state to its views: it makes one `HomeDialState` and one `HomeLayout`,
 * keeps them told of window, language and activity, and gives the stage what to draw. Taps go
 * straight to `home`, and its changes return through `home.view`, which renders the page anew.
 * Views further inside reach the same state through `HomeContext`. The layout must know the window
 * before anything below it renders, and the screen must be set before the state is started.
 */
import { useCallback, useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { warmSkyDays } from '#almanac/day/warm-sky-days.ts';
import { computeWithDayPicks } from '#almanac/picks/compute-with-day-picks.ts';
import { branches } from '#calendar/sexagenary.ts';
import { contentLanguageOf } from '#l10n/content-language.ts';
import { useText } from '#l10n/use-text.tsx';
import { languageOfText } from '#l10n/words/calendar-names.ts';
import { doubleHourCaption } from '#l10n/words/double-hour-caption.ts';
import { localizedTermCountdown } from '#l10n/words/term-status.ts';
import { afterStart, inSpareTime } from '#platform/spare-time.ts';
import { loadCardLetters } from '#reading/card/drawing/load-card-letters.ts';
import { openSignViewer } from '#services/sign-viewer.ts';
import { useArrivingLink } from '#services/tab-page.tsx';
import { useServices } from '#services/use-services.ts';
import type { CastMethod } from '#signs/engine/casting-request.ts';
import { localizedHexagramName } from '#signs/tables/hexagrams.ts';
import { useDeviceLayout } from '#ui/layout/use-device-layout.tsx';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { useMotionSettings } from '#ui/motion/activity.tsx';
import readerStyles from '#ui/text/for-readers.module.css';
import { useValue } from '#ui/use-value.ts';
import styles from './home.module.css';
import { CastMethodStrip } from './inputs/method-strip.tsx';
import { DetailPage } from './panel/detail-page.tsx';
import { HomeContext } from './panel/home-context.ts';
import { HomeLayout, movingPartsOf, stagePositionsOf } from './panel/home-layout.ts';
import { homeScreenIn } from './panel/home-screen.ts';
import { LayoutFade } from './panel/layout-fade.tsx';
import { PlaceHint } from './panel/place-hint.tsx';
import { SignSlip } from './panel/sign-slip.tsx';
import { SpokenPage } from './panel/spoken-page.tsx';
import { TodayCard } from './panel/today-card.tsx';
import { TodayColumn } from './panel/today-column.tsx';
import { useToastPlace } from './panel/use-toast-place.ts';
import { isSplit } from './plate/home-dial-layout.ts';
import { HomeDialStage } from './plate/home-dial-stage.tsx';
import { HomeDialState } from './state/home-dial-state.ts';
import {
  castModeOf,
  cornerOfFact,
  factOf,
  isMethodPageOpen,
  isPanelAtMethodOrFact,
} from './state/home-view.ts';
import { useBackToPlate } from './use-back-to-plate.ts';
import { useDeskMoment } from './use-desk-moment.ts';

/** Where people cast: the plate, the ways to use it, and the day. */
export default function HomePage() {
  const services = useServices();
  // Made once for as long as the page is mounted, so the optional services are looked up at that
  // moment and not again.
  const [home] = useState(
    () =>
      new HomeDialState({
        services,
        openSignViewer,
        computeSign: computeWithDayPicks(services),
        holds: services.touchpoints?.service,
        // To ask the browser what it allows takes as long as half a card.
        onSignKept: () =>
          void inSpareTime(() => {
            // Set off without being waited for; where there are no reminders nothing happens.
            void services.reminders?.runSerialized();
            return true;
          }),
      }),
  );
  const [layout] = useState(() => new HomeLayout(home));
  // The same array over renders, so the stage isn't handed new parts to follow each time. The
  // keyboard's height is among them because `positions` reads it, and a change has to move the
  // stage as well.
  const moving = useMemo(() => [...movingPartsOf(home), layout.keyboard], [home, layout]);

  const text = useText();
  const { active } = useMotionSettings();
  const device = useDeviceLayout();
  // Moves the layout but is no part of the `LayoutFade` identity, which is made of the width and
  // of whether the screen is split. Turning the device changes that identity; a rising keyboard
  // doesn't.
  const { keyboardHeight } = useWindowData();
  // The views inside are laid out by it from the start.
  if (!home.panel.layout) layout.setWindow(device, keyboardHeight);
  // Takes care of later changes, before the browser paints, so no frame shows the old layout. The
  // call during the first render is what lets `home.panel.layout!` be used further down.
  useLayoutEffect(() => layout.setWindow(device, keyboardHeight), [layout, device, keyboardHeight]);
  // The value isn't used here: subscribing renders the page again when the layout's device
  // changes, and the lines below then read `home.panel.layout` afresh.
  useValue(layout.device);
  const root = useRef<HTMLDivElement>(null);
  // Effects run after the elements are in place, so the ref is filled. Standing above `start`,
  // this one gives the state its screen first.
  useEffect(() => home.setScreen(homeScreenIn(root.current!)), [home]);
  // Returns the function that stops the state, which React calls when the page goes.
  useEffect(() => home.start(), [home]);
  // Merely prepares data ahead of need, so a failure is dropped. `void` keeps the promise from
  // being returned to React, which expects a cleanup function or nothing.
  useEffect(() => void warmSkyDays(services).catch(() => {}), [services]);
  useEffect(() => home.setText(text), [home, text]);
  const uiLanguage = languageOfText(text);
  // Held back by `afterStart`, so that it doesn't compete with the first picture; a change of
  // language asks for that language's letters.
  useEffect(() => afterStart(() => loadCardLetters(uiLanguage)), [uiLanguage]);
  useEffect(() => home.life.setActive(active), [home, active]);
  // A link to the dial that names no method leaves the present one as it is.
  useArrivingLink((link) => {
    if (link.kind === 'dial' && link.method) home.requestMethodFromLink(link.method);
  });

  // Keeps its identity over renders, so the method strip gets the same `onSelect` each time.
  const chooseMethod = useCallback((method: CastMethod) => home.chooseCastMethod(method), [home]);
  const view = useValue(home.view);
  // `detailKey` alone brings up the detail page; a corner of the plate is shown as open when the
  // mode is "fact" too.
  const { detailKey, momentSnapshot, guidance, busy } = view;
  const { todaySign } = guidance;
  // Keeps the method strip bright. It is dimmed when today's sign is there, no page is open,
  // nothing is busy and the plate isn't itself the page: with a sign drawn and the panel low it
  // fades, and opening a page brings it back.
  const hasPage = isPanelAtMethodOrFact(view);
  // There the plate itself is this method's page.
  const turnsBesidePanel = castModeOf(view).isDial && home.panel.layout!.isSideBySide;
  useBackToPlate(home, active);
  useDeskMoment(home, view);
  useToastPlace(home.panel.layout!, view);

  // The interface's language is mapped to one the signs' contents exist in, so the hexagram's name
  // may be in another language than the captions.
  const language = contentLanguageOf(uiLanguage);
  // Undefined until there is a sign for today; the plate's `face` then has no `signName` field at
  // all.
  const signName = todaySign && localizedHexagramName(language, todaySign.reading.primary);
  return (
    <HomeContext value={home}>
      <div ref={root} className={styles.home} data-home-stage>
        <h1 className={readerStyles.forReaders}>{text('dialTitle')}</h1>
        <SpokenPage />
        <LayoutFade identity={`${device.size.width} ${isSplit(home.panel.layout!)}`}>
          <HomeDialStage
            positions={() => stagePositionsOf(home, layout.keyboard.value)}
            moving={moving}
            dial={home.core.dial}
            coins={home.coins.stage}
            flash={home.flash}
            sound={services.sound}
            sky={view.ambientSky}
            face={{
              hourBranch: branches[momentSnapshot.pillars.hourBranch]!,
              termName: momentSnapshot.termStatus.current,
              ...(signName && { signName }),
            }}
            captions={{
              left: doubleHourCaption(text, momentSnapshot),
              right: localizedTermCountdown(text, momentSnapshot.termStatus),
              // It grows with every second, and each value would have the captions painted anew.
              moonElongation: Math.round(momentSnapshot.moonPhase.elongation),
            }}
            openCorner={
              view.mode === 'fact' && detailKey ? cornerOfFact[factOf(detailKey)] : undefined
            }
            onCorner={(side) => home.panel.openFact(side === 'left' ? 'pillars' : 'term')}
            onPlate={<SignSlip entrance="plate" width="7%" />}
            methodRow={
              <CastMethodStrip
                current={castModeOf(view).key}
                suggested={guidance.choice.method}
                isPageOpen={isMethodPageOpen(view)}
                dimmed={todaySign !== undefined && !hasPage && !busy && !turnsBesidePanel}
                entrance={home.life.entrance}
                onSelect={chooseMethod}
              />
            }
            todayCard={isSplit(home.panel.layout!) ? <TodayColumn /> : <TodayCard />}
            placeHint={view.ambientHintShowing && <PlaceHint />}
            page={detailKey && <DetailPage detailKey={detailKey} layout={layout} />}
          />
        </LayoutFade>
      </div>
    </HomeContext>
  );
}
