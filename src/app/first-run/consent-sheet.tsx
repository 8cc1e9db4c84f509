/*
 * Draws the question for consent and what follows from each answer. Declining or going back leads
 * from the first question to a second; declining there leads to a farewell, and a return from that
 * begins with the first question again. Agreeing is left to the caller, whose promise tells
 * whether the sheet may be tapped once more. The two documents open on the web or above the sheet,
 * which is inert meanwhile.
 */
import { type ReactNode, useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import type { LegalDocumentKind } from '#l10n/text-sets.ts';
import { browserLifecycle } from '#platform/lifecycle.ts';
import { leaveApp } from '#platform/page-history.ts';
import { pageOf } from '#services/legal-documents.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useBackKey } from '#ui/pages/layer-host.tsx';
import { appBackLevels } from '#ui/pages/layer-stack.ts';
import { useBackLevel } from '#ui/pages/use-back-level.ts';
import { applySkin } from '#ui/skin/skin-css.ts';
import { skinNamed } from '#ui/skin/skins.ts';
import mark from '../../../assets/brand/mark-object.png';
import { ConsentDocument } from './consent-document.tsx';
import styles from './consent-sheet.module.css';
import { consentTexts } from './consent-texts.data.ts';

export function ConsentBackdrop({ children }: { readonly children?: ReactNode }) {
  const ground = useRef<HTMLDivElement>(null);
  // A layout effect runs before the browser paints, so the ground is never seen without its skin.
  useLayoutEffect(() => applySkin(ground.current!, skinNamed('ink')), []);
  return (
    <div
      ref={ground}
      className={styles.ground}
      lang="zh-Hans"
      dir="ltr"
      data-testid="cn-consent-backdrop"
    >
      <img src={mark} width={168} alt="" />
      {children}
    </div>
  );
}

/** Something that Back doesn't take away; it only hears of the wish. */
function useStaysOnBack(onBack: () => void): void {
  // The level below is opened once per mount, while the callers hand over a new function with each
  // drawing. The ref lets the one level call the latest of them.
  const latest = useRef(onBack);
  latest.current = onBack;
  useEffect(() => {
    const levels = appBackLevels();
    // The false tells the stack that this level isn't to be taken off. It goes only with the
    // component, through the cleanup.
    const level = {
      leave() {
        latest.current();
        return false;
      },
    };
    levels.open(level);
    return () => levels.remove(level);
  }, []);
}

interface ConsentSheetProps {
  /** Tells whether the answer was stored; the app then comes in place of the question. */
  readonly onAccept: () => Promise<boolean>;
}

/** No page can close itself, but it can make way for the one before it, if there is one. */
function Farewell({ onReturn }: { readonly onReturn: () => void }) {
  const words = useRef<HTMLParagraphElement>(null);
  // The focus moves first, because the button that had it went away with the sheet. Listening
  // begins after leaveApp and ends with the cleanup. The effect depends on onReturn, so a new
  // function there would run all of it again and leave once more.
  useEffect(() => {
    words.current!.focus();
    leaveApp();
    return browserLifecycle.state.listen(onReturn);
  }, [onReturn]);
  return (
    <ConsentBackdrop>
      <p ref={words} className={styles.farewell} tabIndex={-1} data-testid="cn-consent-left">
        {consentTexts.left}
      </p>
    </ConsentBackdrop>
  );
}

/** Asks before anything else; who declines is asked once more. */
export function ConsentSheet({ onAccept }: ConsentSheetProps) {
  const [step, setStep] = useState<'asks' | 'asksAgain' | 'left'>('asks');
  // True at the second question only. Where it becomes data-leaving, false is turned into
  // undefined: React would write out “false” for a data attribute, and a selector for the mere
  // attribute would match.
  const isLeaving = step === 'asksAgain';
  const [isBusy, setBusy] = useState(false);
  const [shown, setShown] = useState<LegalDocumentKind>();
  const title = useRef<HTMLHeadingElement>(null);
  useBackKey();
  // Opened before the level of a document, which comes on top of it. Back thus closes an open
  // document first, and only the next Back leads to the second question.
  useStaysOnBack(() => setStep('asksAgain'));
  useBackLevel(shown !== undefined, () => setShown(undefined));
  const hasLeft = step === 'left';
  // Runs at the start and on the return from the farewell; during the farewell there is no title
  // to focus. Between the two questions the heading stays in place and only its words change,
  // which aria-live announces without moving the focus.
  useEffect(() => {
    if (!hasLeft) title.current!.focus({ preventScroll: true });
  }, [hasLeft]);
  // Has to stay the same function between drawings, as the effect of the farewell depends on it.
  const askAnew = useCallback(() => setStep('asks'), []);

  const accept = async () => {
    setBusy(true);
    // After a stored answer the buttons stay disabled, so a second tap can't store again while the
    // app takes the place of the sheet. After false they can be tapped once more.
    setBusy(await onAccept());
  };
  const nameOf = (kind: 'terms' | 'privacy') => (
    <DocumentName kind={kind} onOpen={() => setShown(kind)} />
  );
  const { beforeTerms, between, end, decline, exit } = consentTexts;
  // Comes after all the hooks, since React needs them called in the same order whichever step is
  // shown.
  if (hasLeft) return <Farewell onReturn={askAnew} />;
  // The document is a sibling of the sheet and not its child; inside it, it would be inert as
  // well.
  return (
    <ConsentBackdrop>
      <div className={styles.barrier} />
      <main className={styles.sheet} inert={shown !== undefined} data-testid="cn-consent-sheet">
        <div className={styles.words}>
          <h1 ref={title} tabIndex={-1} aria-live="polite" data-testid="cn-consent-title">
            {isLeaving ? consentTexts.confirmTitle : consentTexts.title}
          </h1>
          <p>
            {beforeTerms}
            {nameOf('terms')}
            {between}
            <span className={styles.together}>
              {nameOf('privacy')}
              {end}
            </span>
          </p>
        </div>
        <div className={styles.buttons} data-leaving={isLeaving || undefined}>
          <Pressable
            className={styles.decline}
            enabled={!isBusy}
            testId={isLeaving ? 'cn-consent-exit' : 'cn-consent-decline'}
            onTap={() => setStep(isLeaving ? 'left' : 'asksAgain')}
          >
            {isLeaving ? exit : decline}
          </Pressable>
          <Pressable
            className={styles.accept}
            enabled={!isBusy}
            testId="cn-consent-accept"
            onTap={() => void accept()}
          >
            {consentTexts.accept}
          </Pressable>
        </div>
      </main>
      {shown && <ConsentDocument kind={shown} onClose={() => setShown(undefined)} />}
    </ConsentBackdrop>
  );
}

interface DocumentNameProps {
  readonly kind: 'terms' | 'privacy';
  readonly onOpen: () => void;
}

/** Leads to the web or, where the build names no web site, to the text in the app. */
function DocumentName({ kind, onOpen }: DocumentNameProps) {
  const address = pageOf(__MAKER__.chinaSite, `legal/${kind}`);
  // Opens in a tab of its own, so that the question stays where it is. The path ends in
  // legal/terms or legal/privacy.
  if (address)
    return (
      <a className={styles.link} href={address} target="_blank" rel="noopener">
        {consentTexts[kind]}
      </a>
    );
  return (
    <Pressable role="link" className={styles.link} testId={`cn-consent-${kind}`} onTap={onOpen}>
      {consentTexts[kind]}
    </Pressable>
  );
}
