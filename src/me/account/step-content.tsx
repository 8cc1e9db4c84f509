/*
 * Draws what the user can do at each step of the sign-in flow. StepContent picks a component from
 * a table by the step, and each one reads flow.state and offers buttons that call the flow. They
 * don't set the next step themselves: the flow moves on, and the step that comes back chooses the
 * component again. Leaving and finishing go through callbacks, as closing the sheet belongs to its
 * owner.
 */
import type { ReactNode } from 'react';
import type { FlowStep } from '#backend/account/flow/flow-state.ts';
import type { SignInFlow } from '#backend/account/flow/sign-in-flow-controller.ts';
import type { AuthProvider } from '#backend/account/session/account-profile.ts';
import { useText } from '#l10n/use-text.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { chinaSignIn } from './china-sign-in.data.ts';
import { EmailForm } from './email-form.tsx';
import { FlowActionButton } from './flow-button.tsx';
import { ProviderButtons } from './provider-buttons.tsx';
import { authProviderLabel, providerLabels } from './provider-label.ts';
import styles from './sign-in.module.css';

export interface StepProps {
  readonly flow: SignInFlow;
  readonly step: FlowStep;
  readonly isCodeMode: boolean;
  readonly isSuccess: boolean;
  readonly shakeCount: number;
  readonly onChoose: (provider: AuthProvider) => void;
  readonly onCode: () => void;
  /** Gives up, and closes the sheet. */
  readonly onLeave: () => void;
  /** Closes the sheet after all is done. */
  readonly onDone: () => void;
}

/**
 * Takes a string alone, so each paragraph of the steps has the same look.
 */
function Words({ children }: { readonly children: string }) {
  const type = useType();
  return (
    <p className={styles.words} style={type.plain(14, { height: 1.6 })}>
      {children}
    </p>
  );
}

/**
 * The type asks for an entry for each FlowStep, so a new step doesn't compile until it has one.
 * The verifying steps share one component, which lets React keep its state, such as that of the
 * form in it, when one follows another.
 */
const steps: Readonly<Record<FlowStep, (props: StepProps) => ReactNode>> = {
  // There is nothing to choose yet at this step; its activity bar and its button for trying again
  // are drawn by the sheet.
  entry: () => null,
  verify_new: VerifyStep,
  reauthenticate: VerifyStep,
  link_required: VerifyStep,
  choose_existing: VerifyStep,
  choose: ChooseStep,
  confirm: ConfirmStep,
  login_ready: LoginReadyStep,
  provider_occupied: OccupiedStep,
  conflict: ConflictStep,
  complete: CompleteStep,
};

/** What there is to do at the step that the server has come to. */
export function StepContent(props: StepProps) {
  // The capital letter is needed: JSX would take a lower-case name for an HTML tag. Being rendered
  // as a component, each step may also use hooks of its own.
  const Step = steps[props.step];
  return <Step {...props} />;
}

/**
 * Shows the email form once 'email' is active or a code is awaited, and the provider buttons until
 * then. The button for another existing method appears only if the account was found
 * automatically, and neither when binding nor after success.
 */
function VerifyStep(props: StepProps) {
  const { flow, step, isSuccess, onChoose } = props;
  const text = useText();
  const { state, isBind, isExistingRoleStep } = flow;
  // Two Google methods and an email read "Google / Email", as providerLabels names each one once.
  const methods = providerLabels(
    text,
    state.methods.map(({ provider }) => provider),
  );
  // The fallback is for steps without a new provider; the name is used in the 'link_required'
  // sentence alone.
  const provider = authProviderLabel(text, state.newProvider ?? 'email');
  return (
    <>
      {step === 'link_required' && (
        <Words>
          {state.newProvider === 'email'
            ? text('signInEmailInUseVerifyWith', { methods })
            : text('signInProviderInUseVerifyWith', { provider, methods })}
        </Words>
      )}
      {props.isCodeMode || flow.activeProvider === 'email' ? (
        <EmailForm {...props} />
      ) : (
        <ProviderButtons flow={flow} onChoose={onChoose} />
      )}
      {isExistingRoleStep && !isBind && state.isAutomatic && !isSuccess && (
        <FlowActionButton
          label={text('signInChooseOtherExistingMethod')}
          enabled={!flow.isBusy}
          onTap={() => void flow.chooseExisting()}
        />
      )}
    </>
  );
}

/**
 * Two ways lead on from here: 'create' ends the flow with a new account, while chooseExisting goes
 * on to verifying one that is there.
 */
function ChooseStep({ flow }: StepProps) {
  const text = useText();
  // Three cases come of these two flags. Several candidates give the sentence on several accounts,
  // automatic or not. One that wasn't found automatically gives 'signInEmailHasAccount', and
  // automatic without several gives no sentence.
  const { isAutomatic, multipleCandidates } = flow.state;
  // Nobody had to choose, and only the last step of making an account didn't get through.
  const isNewAddress = isAutomatic && !multipleCandidates;
  return (
    <>
      {!isNewAddress && (
        <Words>
          {text(multipleCandidates ? 'signInEmailLinkedToSeveral' : 'signInEmailHasAccount')}
        </Words>
      )}
      <FlowActionButton
        label={text('signInCreateNewAccount')}
        enabled={!flow.isBusy}
        testId="flow-create"
        onTap={() => void flow.finalizeFlow('create')}
      />
      <FlowActionButton
        label={text('signInAddToExistingAccount')}
        enabled={!flow.isBusy}
        testId="flow-choose-existing"
        onTap={() => void flow.chooseExisting()}
      />
    </>
  );
}

/**
 * The last question before a method is linked. Choosing again resets the 'existing' role only, so
 * the new method needn't be proved a second time.
 */
function ConfirmStep({ flow }: StepProps) {
  const text = useText();
  const { target } = flow.state;
  // Without a target there is no provider, and the sentence is left out while both buttons stay.
  const provider = target && authProviderLabel(text, target.provider);
  return (
    <>
      {provider && (
        <Words>{text('signInExistingAccount', { provider, email: target.email ?? '' })}</Words>
      )}
      <FlowActionButton
        isPrimary
        label={text('signInAdd')}
        enabled={!flow.isBusy}
        testId="flow-confirm"
        onTap={() => void flow.finalizeFlow('link')}
      />
      <FlowActionButton
        label={text('signInChooseAgain')}
        enabled={!flow.isBusy}
        onTap={() => void flow.resetRole('existing')}
      />
    </>
  );
}

/**
 * All is proved by now, but the login is finished by a tap and not by itself.
 */
function LoginReadyStep({ flow }: StepProps) {
  const text = useText();
  return (
    <FlowActionButton
      isPrimary
      label={text('signInFinish')}
      enabled={!flow.isBusy}
      testId="flow-finish"
      onTap={() => void flow.finalizeFlow('login')}
    />
  );
}

/**
 * Resets the 'new' role, the counterpart of what ConfirmStep does: here the method that was to be
 * added is in the way, and another has to be picked.
 */
function BackToMethods({ flow }: Pick<StepProps, 'flow'>) {
  const text = useText();
  return (
    <FlowActionButton
      label={text('backAction')}
      enabled={!flow.isBusy}
      testId="flow-back"
      onTap={() => void flow.resetRole('new')}
    />
  );
}

function OccupiedStep({ flow }: StepProps) {
  const text = useText();
  const { newProvider, target } = flow.state;
  // The same order as for the error text of an occupied provider, so both name the same one.
  const provider = authProviderLabel(text, newProvider ?? flow.activeProvider ?? 'email');
  // Going on with the account that has the method is offered if that account is known and nothing
  // is being bound. When binding, the user is in an account already, and going back is the way
  // that is left.
  return (
    <>
      <Words>{text('signInProviderLinkedElsewhereNote', { provider })}</Words>
      {!flow.isBind && target && (
        <FlowActionButton
          isPrimary
          label={text('signInContinueWithExistingAccount')}
          enabled={!flow.isBusy}
          testId="flow-use-existing"
          onTap={() => void flow.finalizeFlow('use-existing')}
        />
      )}
      <BackToMethods flow={flow} />
    </>
  );
}

function ConflictStep({ flow, onLeave }: StepProps) {
  const text = useText();
  // Whoever is signed in stays in that account by leaving; anyone else goes back to signing in.
  // Both labels belong to the same onLeave. Switching to the other account is a choice only when
  // binding.
  const isSignedIn = flow.account.state.status === 'signedIn';
  return (
    <>
      <Words>{text('signInMethodOfOtherAccountNote')}</Words>
      <BackToMethods flow={flow} />
      <FlowActionButton
        label={text(isSignedIn ? 'signInStayInThisAccount' : 'signInBackToSignIn')}
        enabled={!flow.isBusy}
        onTap={onLeave}
      />
      {flow.isBind && (
        <FlowActionButton
          label={text('signInSwitchAccount')}
          enabled={!flow.isBusy}
          testId="flow-switch"
          onTap={() => void flow.finalizeFlow('switch')}
        />
      )}
    </>
  );
}

/**
 * The notice 'recoveryLogin' means that the login worked but the user has to verify again for what
 * was begun, so the button restarts the flow instead of closing the sheet.
 */
function CompleteStep({ flow, onDone }: StepProps) {
  const text = useText();
  return flow.notice === 'recoveryLogin' ? (
    <FlowActionButton
      isPrimary
      label={text('signInVerifyAgain')}
      onTap={() => void flow.restartFlow(false)}
    />
  ) : (
    <FlowActionButton isPrimary label={text('pickerDone')} testId="flow-done" onTap={onDone} />
  );
}

/** WeChat belongs to another account: nothing can be done about it here. */
export function WeChatConflict({ onLeave }: Pick<StepProps, 'onLeave'>) {
  // It takes no flow, so its button can be tapped even while the flow is busy. The sheet shows
  // this in place of StepContent, whatever the step is.
  return (
    <>
      <Words>{chinaSignIn.wechatIsOthers}</Words>
      <FlowActionButton
        label={chinaSignIn.close}
        testId="flow-wechat-conflict-close"
        onTap={onLeave}
      />
    </>
  );
}
