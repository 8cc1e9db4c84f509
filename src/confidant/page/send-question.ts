/*
 * Turns typed text or a tapped suggestion into a stored question. sendQuestion sets isSending,
 * leads through passGates, lets storeQuestion do the storing and gives the message's id; a stop at
 * a gate or an expected failure gives undefined instead. isSending shuts out further calls until
 * the conversation has been read anew, which can be after the id was given. One clientMessageId,
 * made at the start, ties the usage log, the ask steps and the stored question together.
 */
import { RequestCancelledException } from '#backend/account/scope/session-scope.ts';
import { logUsage, type UsageWord } from '#base/usage-log.ts';
import { randomUuidV4 } from '#base/uuid.ts';
import { type LocaleName, languageTagOf } from '#l10n/locales.ts';
import { deviceCountry } from '#place/location/device-country.ts';
import { flowIdOf, messageIdOf } from '#store/confidant/ask-intent.ts';
import { logAskStep } from '#store/confidant/log-ask-step.ts';
import { AskException, type AskPick, longestQuestion } from '#store/confidant/vocabulary.ts';
import { isNetworkFailure } from '#store/sync/sync-errors.ts';
import { showToast } from '#ui/sheets/toast.ts';
import { showAskIntro } from './ask-intro-sheet.tsx';
import { askLoginWall } from './ask-login-wall.ts';
import type { AskPage } from './ask-page.ts';
import { untilRead } from './show-question.ts';

/** Why a question wasn't asked, as it is reported. */
interface Stop {
  readonly outcome: 'cancelled' | 'refused' | 'failed';
  readonly blocked_by: UsageWord<'ask_step', 'blocked_by'>;
}

const cancelled = (blocked_by: Stop['blocked_by']): Stop => ({ outcome: 'cancelled', blocked_by });

export interface AskedSuggestion {
  readonly text: string;
  readonly pick: AskPick;
}

/** Whether a text can be asked, as far as it goes by its letters. */
const isAskable = (text: string): boolean =>
  text.trim() !== '' && text.trim().length <= longestQuestion;

/**
 * Asks what was written, or a suggestion: whoever may not ask yet is led there first. Gives the id of
 * the question once it is stored.
 */
export async function sendQuestion(
  page: AskPage,
  localeName: LocaleName,
  suggestion?: AskedSuggestion,
): Promise<string | undefined> {
  const question = (suggestion?.text ?? page.field.text.value).trim();
  if (page.isSending.value || !isAskable(question)) return undefined;
  const { clock } = page.services.platform;
  const clientMessageId = randomUuidV4();
  const tappedAtMs = clock.now();
  const via = suggestion ? 'suggestion' : 'typed';
  const flow = { clientMessageId, createdAt: tappedAtMs };
  logUsage('ask_input', {
    action: 'send',
    turn: turnOf(page),
    flow_id: flowIdOf(clientMessageId),
    via,
  });
  logAskStep({ clientMessageId }, 'tap', tappedAtMs, { via });
  const stopped = (stop: Stop) => logAskStep(flow, 'blocked', clock.now(), { ...stop });

  // No await stands between the check of isSending above and this line, so two quick taps can't
  // both get past it.
  page.isSending.value = true;
  // Resolved from the start, so a stop or a failure frees isSending without waiting for a read.
  let shown = Promise.resolve();
  try {
    const stop = await passGates(page, suggestion ? 'ask_suggestion' : 'ask_send');
    if (stop) {
      stopped(stop);
      return undefined;
    }
    await storeQuestion(page, { question, clientMessageId, tappedAtMs, localeName, suggestion });
    // Until it stands on the page, a second tap would ask once more.
    shown = untilRead(page).catch(() => {});
    return messageIdOf(clientMessageId);
  } catch (error) {
    const isScopeChange = error instanceof RequestCancelledException;
    stopped(
      isScopeChange ? cancelled('scope_changed') : { outcome: 'failed', blocked_by: 'other' },
    );
    const isLogin = error instanceof AskException && error.fault === 'loginRequired';
    // Whoever was signed out in the middle of it is told so already.
    const hasLeft = isScopeChange || page.services.account.state.status === 'revoked';
    if (page.isOpen && !hasLeft) sayWhy(isLogin);
    // Cancelled work, an AskException and a network failure end here, already logged; whatever
    // else went wrong goes on to the caller.
    if (!isScopeChange && !(error instanceof AskException) && !isNetworkFailure(error)) throw error;
    return undefined;
  } finally {
    // Not awaited: the caller has its id at once, while isSending stays true until the read has
    // ended, well or badly.
    void shown.then(() => {
      page.isSending.value = false;
    });
  }
}

const sayWhy = (isLogin = false) =>
  showToast((text) => text(isLogin ? 'askSignInToContinue' : 'askUnavailableNotSent'));

export const turnOf = (page: AskPage): 'first' | 'follow' =>
  page.client.askSummaryWatch(page.sign.id).value.questionCount > 0 ? 'follow' : 'first';

/** Leads through signing in and agreeing; gives what stopped it. */
async function passGates(
  page: AskPage,
  surface: 'ask_send' | 'ask_suggestion',
): Promise<Stop | undefined> {
  // Names the gate reached last, so a page that closes during a later check is reported under that
  // gate.
  let reason: Stop['blocked_by'] = 'other';
  let access = await page.client.checkAccess();
  if (!page.isOpen) return cancelled(reason);
  if (access === 'needsLogin') {
    reason = 'login';
    if (!(await askLoginWall(page, surface))) return cancelled(reason);
    // Access is asked for anew, as signing in may lead straight to the next gate: needsConsent is
    // then met just below.
    access = await page.client.checkAccess();
    if (!page.isOpen) return cancelled(reason);
  }
  if (access === 'needsConsent') {
    reason = 'consent';
    const hasAgreed = (await showAskIntro({ isGuest: false })) === 'start';
    if (!hasAgreed || !page.isOpen) return cancelled(reason);
    access = await page.client.checkAccess({ recordConsent: true });
    if (!page.isOpen) return cancelled(reason);
  }
  if (access === 'granted') return undefined;
  // Otherwise the dock says so itself.
  if (page.client.access.value.gate !== 'unavailable') sayWhy();
  // Whatever isn't granted by now ends as refused, even where login or consent is still asked for
  // after its own step.
  return { outcome: 'refused', blocked_by: 'unavailable' };
}

interface Question {
  readonly question: string;
  readonly clientMessageId: string;
  readonly tappedAtMs: number;
  readonly localeName: LocaleName;
  readonly suggestion: AskedSuggestion | undefined;
}

/**
 * Stores the question and, for a typed one, empties the field and the photos only after enqueueing
 * has succeeded; a failure before that leaves both for another try.
 */
async function storeQuestion(page: AskPage, asked: Question): Promise<void> {
  const { client, readings, sign, services } = page;
  const { question, clientMessageId, tappedAtMs, localeName, suggestion } = asked;
  // Photos that pickPhotos is still adding have to be done before hasPhotos is worked out below. A
  // suggestion doesn't wait for them.
  if (!suggestion) await page.photosKept;
  await readings.restoreSignEntry(sign);
  const conversationId = await client.ensureConversation(sign.id);
  // Noted before enqueueing, so that the page knows the question as its own however fast the
  // answer comes.
  page.askedHere.add(messageIdOf(clientMessageId));
  await client.enqueueQuestion({
    conversationId,
    question,
    clientMessageId,
    languageTag: languageTagOf(localeName),
    pick: suggestion?.pick,
    regionCode: deviceCountry(services.location),
    contextFlags: {
      hasNote: readings.entryNoteBody(sign.id).trim() !== '',
      hasPhotos: client.access.value.allowsImages && readings.signPhotoRefs(sign.id).length > 0,
    },
    tappedAtMs,
  });
  // A suggestion leaves the written text and the chosen photos alone; they belong to the question
  // still being typed.
  if (suggestion) return;
  page.photos.value = [];
  // Somebody may have gone on writing meanwhile.
  if (page.field.text.value.trim() === question) page.field.clear();
  else page.field.save();
}
