/*
 * Builds the sign-in flow from the app's services and keeps one for each services object, so that
 * all who ask with the same object share its progress.
 */
import { SignInFlowClient } from '#backend/account/flow/sign-in-flow-client.ts';
import {
  type SignInFlow,
  SignInFlowController,
} from '#backend/account/flow/sign-in-flow-controller.ts';
import { openProviderWindow, providerReturnAddress } from '#platform/provider-window.ts';
import type { AppServices } from '#services/services.ts';

/**
 * Held weakly by its services, so an entry doesn't keep a services object alive that the app has
 * let go.
 */
const flows = new WeakMap<AppServices, SignInFlow>();

function createFlow(services: AppServices): SignInFlow {
  const { account, platform, regionFeatures, settings, zone } = services;
  const { clock, http } = platform;
  return new SignInFlowController({
    account,
    client: new SignInFlowClient(account.api.address, http),
    preferences: settings.preferences,
    clock,
    zone,
    regionFeatures,
    http,
    pages: __SIGN_IN_PAGES__,
    returnAddress: providerReturnAddress(),
    openWindow: openProviderWindow,
  });
}

/** There is one for the whole app: it goes on where it was when its sheet is opened again. */
export function signInFlowOf(services: AppServices): SignInFlow {
  // A flow that is there is handed out again. Storing it a second time changes nothing.
  const flow = flows.get(services) ?? createFlow(services);
  flows.set(services, flow);
  return flow;
}
