/*
 * Drives a sign-in sheet from a flow object that lives outside React. The hook starts the flow on
 * mount, renders again whenever the flow, the account or the second changes, and derives from them
 * whether sign-in is over. Once it is, the sheet closes, after a short success display if a code
 * had been handed in. Small hooks beside it supply the ticking, the count of shakes and the usage
 * reports.
 */
import { useEffect, useRef, useState } from 'react';
import type { FlowStep } from '#backend/account/flow/flow-state.ts';
import type { SignInFlow } from '#backend/account/flow/sign-in-flow-controller.ts';
import { logUsage } from '#base/usage-log.ts';
import { appLanguageNotifier } from '#l10n/app-language.ts';
import { languageTagOf } from '#l10n/locales.ts';
import { requestLanguageCode } from '#l10n/request-language.ts';
import { useText } from '#l10n/use-text.tsx';
import type { SignInArgs } from '#services/sign-in-args.ts';
import { useServices } from '#services/use-services.ts';
import { motionDuration } from '#ui/motion/reduced-motion.ts';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { showToast } from '#ui/sheets/toast.ts';
import { useListenable } from '#ui/use-value.ts';
import { chinaSignIn } from './china-sign-in.data.ts';
import { isWrongCode } from './sheet-texts.ts';
import { signInFlowOf } from './sign-in-flow.ts';

const successMs = 480;

/** Begins a flow or goes on with it, and leaves the sheet when somebody is signed in. */
export function useSignIn({ surface, isBind = false, provider }: SignInArgs) {
  const services = useServices();
  const { account, platform } = services;
  const text = useText();
  const layer = useLayer();
  // The initializer keeps one flow object for the life of the sheet. Ended state is forgotten
  // here, before the first render reads the flow, and not again on later renders.
  const [flow] = useState(() => {
    const flow = signInFlowOf(services);
    flow.forgetEnded();
    return flow;
  });
  // The flow and the account are read directly during render, so without these subscriptions their
  // changes would not show.
  useListenable(flow);
  useListenable(account);
  useEverySecond();

  const language = requestLanguageCode(languageTagOf(text.localeName), appLanguageNotifier.value);
  // Keeps the wishes of the first render; a later change of language does not start the flow
  // again.
  const wish = useRef({ isBind, provider, language });
  useEffect(() => {
    void flow.startFlow(wish.current);
    return () => {
      flow.logCancelOnce();
      flow.abandonProviderAttempt();
    };
  }, [flow]);

  // Whoever comes back may have gone on elsewhere.
  const { state: lifecycle } = platform.lifecycle;
  useEffect(
    () =>
      lifecycle.listen(() => {
        // An open code challenge is left as it is on return, so that the code step is not
        // refreshed away.
        if (lifecycle.value === 'resumed' && !flow.codes.challenge) void flow.refreshFlow();
      }),
    [flow, lifecycle],
  );

  // A code that was handed in stays to be seen until it is known what comes of it.
  const [codeStep, setCodeStep] = useState<FlowStep>();
  const [isSuccess, setSuccess] = useState(false);
  // Taken at mount: plain sign-in counts only as a change from signed out to signed in. Binding
  // looks at the flow's own step and notice instead.
  const wasSignedIn = useRef(account.state.status === 'signedIn');
  const isSignedIn =
    account.state.status === 'signedIn' &&
    (isBind ? flow.step === 'complete' && flow.notice === 'signedIn' : !wasSignedIn.current);
  const isAddedInChina = flow.zone === 'cn' && isBind && flow.notice === 'added';
  const isOver = isSignedIn || (isAddedInChina && flow.step === 'complete');

  // Runs when isOver or isBusy changes, not when codeStep is set. A rejected code thus gives way
  // to flow.step once the flow is no longer busy.
  useEffect(() => {
    if (!isOver && !flow.isBusy) setCodeStep(undefined);
  }, [isOver, flow.isBusy]);
  const end = useRef(() => {});
  // Replaced on each render, so the effect below can depend on isOver alone and still see the
  // current codeStep.
  end.current = () => {
    if (isAddedInChina) showToast(chinaSignIn.added);
    if (codeStep === undefined || isAddedInChina) return layer?.close();
    setSuccess(true);
    setTimeout(() => layer?.close(), motionDuration(successMs));
  };
  useEffect(() => {
    if (isOver) end.current();
  }, [isOver]);
  useWallReport(surface, isOver || (flow.step === 'complete' && flow.notice !== 'recoveryLogin'));

  return {
    flow,
    isSuccess,
    shakeCount: useShakes(flow),
    step: codeStep ?? flow.step,
    isCodeMode:
      codeStep !== undefined ||
      (flow.activeProvider === 'email' && flow.codes.challenge !== undefined),
    verifyCode() {
      if (!flow.canVerifyCode) return;
      // The step is held before verification starts, because verifying may move flow.step on.
      setCodeStep(flow.step);
      void flow.verifyEmailCode();
    },
    async leave() {
      // The sheet closes only after the cancellation has settled.
      await flow.cancelFlow();
      layer?.close();
    },
  };
}

/** Countdowns and expiries come without anybody's doing. */
function useEverySecond(): void {
  const [, tick] = useState(0);
  useEffect(() => {
    const timer = setInterval(() => tick((count) => count + 1), 1000);
    return () => clearInterval(timer);
  }, []);
}

/** Counts the failures of codes: each is a change of the error, whatever else changes. */
function useShakes({ error }: SignInFlow): number {
  const [shakes, setShakes] = useState({ count: 0, error });
  // Setting state during render makes React render again at once; storing the new error ends the
  // loop. Wrong code, no error, wrong code counts 2, while an error that stays the same adds
  // nothing.
  if (shakes.error !== error) {
    const isWrong = isWrongCode(error) || error === 'attempts_exhausted';
    setShakes({ count: shakes.count + (isWrong ? 1 : 0), error });
  }
  return shakes.count;
}

/** Reports who was asked to sign in, and left. */
function useWallReport(surface: SignInArgs['surface'], isDone: boolean): void {
  const done = useRef(isDone);
  // The cleanup reads the latest value through the ref. As a dependency, isDone would run the
  // effect again and report 'shown' twice.
  done.current = isDone;
  useEffect(() => {
    if (surface === undefined) return;
    const report = (outcome: 'shown' | 'sheet_dismissed') =>
      logUsage('login_wall', { entry: surface, outcome });
    report('shown');
    return () => {
      if (!done.current) report('sheet_dismissed');
    };
  }, [surface]);
}
