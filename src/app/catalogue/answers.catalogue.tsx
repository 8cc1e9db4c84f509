/*
 * Shows the whole way of a question on one plain page: keep a sign, gain access, ask, follow the
 * answer, and see what the store holds. The chosen sign decides which conversation is shown, and
 * the composer opens that conversation when the first question is sent. Components don't pass
 * messages to each other; they act on the shared confidant and readings services and redraw from
 * the values they watch there. Failures of user actions end up in a toast.
 */
import { useEffect, useRef, useState } from 'react';
import { randomUuidV4 } from '#base/uuid.ts';
import { languageTagOf } from '#l10n/locales.ts';
import { useText } from '#l10n/use-text.tsx';
import { deviceCountry } from '#place/location/device-country.ts';
import { useConfidant } from '#services/use-confidant.ts';
import { useReadings } from '#services/use-readings.ts';
import { useServices } from '#services/use-services.ts';
import { castingRequest } from '#signs/engine/casting-request.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import { type AskIntent, messageIdOf, readIntent } from '#store/confidant/ask-intent.ts';
import { canRetryMessage, type MessageView } from '#store/confidant/message-view.ts';
import type { AskPick } from '#store/confidant/vocabulary.ts';
import { listIntents } from '#store/records/intents.ts';
import type { CataloguePage } from '#ui/catalogue-page.ts';

import { showToast } from '#ui/sheets/toast.ts';
import { SpokenStatus } from '#ui/text/spoken-status.tsx';
import { useValue } from '#ui/use-value.ts';
import styles from './answers.module.css';
import { signInAs } from './sign-in-as.ts';

const shownSigns = 12;

/**
 * Takes work that nobody awaits and shows its rejection as a toast, so that it doesn't become an
 * unhandled one.
 */
const attempt = (work: () => Promise<unknown>): void => {
  work().catch((error) => showToast(String(error)));
};

/**
 * Cuts the time of day out of the ISO text, in UTC: 0 becomes 00:00:00, and a missing time a dash.
 */
const timeText = (ms: number | undefined): string =>
  ms === undefined ? '–' : new Date(ms).toISOString().slice(11, 19);

/** The road of a question, without any paper around it. */
function AnswersPage() {
  const own = useReadings();
  const [chosen, choose] = useState<string>();
  const signs = own.shelfSignsWithoutExamples.slice(0, shownSigns);
  // Falls back on the newest entry at the front of the list when nothing is chosen yet, or when
  // the chosen sign is no longer among the shown ones.
  const sign = signs.find(({ id }) => id === chosen) ?? signs[0];
  // The key holds the scope as well as the sign, so changing either starts a new Conversation and
  // no typed text or cleared id crosses over to another account. A sign without moving lines has a
  // maximum of 0 and is labelled still.
  return (
    <main className={styles.page}>
      <Access />
      <div className={styles.row}>
        <CastButtons />
        {signs.map(({ id, reading }) => (
          <button key={id} type="button" aria-pressed={id === sign?.id} onClick={() => choose(id)}>
            {reading.primary.name} {Math.max(0, ...reading.movingLines) || 'still'}
          </button>
        ))}
      </div>
      {sign && <Conversation key={`${own.scope} ${sign.id}`} signId={sign.id} />}
      <Intents />
    </main>
  );
}

/** 泰 is cast by its numbers: the upper trigram, the lower one, and the moving line. */
function CastButtons() {
  const own = useReadings();
  const { clock, zone } = useServices().platform;
  const cast = (line: number) => {
    // The same instant serves the request and the zone offset, so the two agree even close to a
    // change of the clocks.
    const instantMs = clock.now();
    const numbers = { methodKind: 'numbers', a: 8, b: 1, c: line } as const;
    const place = { tzLabel: zone.id, tzOffsetMinutes: zone.offsetMinutesAt(instantMs) };
    const request = castingRequest({ instantMs, ...place, ...numbers });
    attempt(() => own.restoreSignEntry(SignEngine.compute(request)));
  };
  return [3, 5].map((line) => (
    <button key={line} type="button" onClick={() => cast(line)}>
      Keep 泰 {line}
    </button>
  ));
}

function Access() {
  const services = useServices();
  const confidant = useConfidant();
  const own = useReadings();
  const access = useValue(confidant.access);
  const hasNetwork = useValue(confidant.hasNetwork);
  const { gate, isAllowed, reason, limit } = access;
  const resetAt = limit?.resetAtMs;
  // Without a name this signs out.
  const signIn = (name: string | undefined) => attempt(() => signInAs(name, services));
  // When asking isn't allowed, the first thing known is shown: the reason, else the code of the
  // limit, else the gate.
  return (
    <section className={styles.access}>
      <p data-testid="access">
        {own.scope === 'guest' ? 'Guest' : `Signed in, ${own.scope.slice(0, 8)}`}.{' '}
        {isAllowed ? 'One may ask.' : `One may not ask: ${reason ?? limit?.code ?? gate}.`}
        {limit && ` Until ${resetAt ? timeText(resetAt) : 'the service says otherwise'}.`}
        {!hasNetwork && ' There is no network.'}
      </p>
      <div className={styles.row}>
        {['lin', 'wu'].map((name) => (
          <button key={name} type="button" onClick={() => signIn(name)}>
            Sign in as {name}
          </button>
        ))}
        <button type="button" onClick={() => signIn(undefined)}>
          Sign out
        </button>
        <button type="button" onClick={() => attempt(() => confidant.recordAiConsent())}>
          Agree
        </button>
        <a href="/standin">Stand-in</a>
      </div>
    </section>
  );
}

/**
 * Holds one sign's messages and composer, and lets its conversation be cleared and brought back.
 */
function Conversation({ signId }: { readonly signId: string }) {
  const confidant = useConfidant();
  // There is no id until a conversation exists for the sign; until then the composer stands alone.
  const { conversationId } = useValue(confidant.askSummaryWatch(signId));
  // Remembers the id of the conversation put in the trash, because the watched summary can't be
  // relied on to name it any more. It lives as long as this component, so choosing another sign
  // takes the button to bring it back away.
  const [cleared, setCleared] = useState<string>();
  const clear = async (id: string) => {
    await confidant.trashConversation(id);
    // Set after the await, so a failed clearing offers nothing to bring back.
    setCleared(id);
  };
  const restore = async (id: string) => {
    await confidant.restoreConversation(id);
    setCleared(undefined);
  };
  return (
    <section className={styles.conversation}>
      {conversationId !== undefined && <Messages key={conversationId} id={conversationId} />}
      <Composer signId={signId} />
      <div className={styles.row}>
        {conversationId !== undefined && (
          <button type="button" onClick={() => attempt(() => clear(conversationId))}>
            Clear
          </button>
        )}
        {cleared !== undefined && (
          <button type="button" onClick={() => attempt(() => restore(cleared))}>
            Bring back
          </button>
        )}
      </div>
    </section>
  );
}

function Messages({ id }: { readonly id: string }) {
  const confidant = useConfidant();
  const messages = useValue(confidant.messagesWatch(id));
  // What watchConversation returns becomes the cleanup of the effect, which React runs when the id
  // changes or the list goes away.
  useEffect(() => confidant.watchConversation(id), [confidant, id]);
  // Just the state of the last message is spoken, not the whole list.
  const last = messages.at(-1);
  return (
    <>
      <ol className={styles.messages}>
        {messages.map((message) => (
          <li key={message.id} data-role={message.role} data-state={message.state}>
            <Message message={message} canRetry={canRetryMessage(message, messages)} />
          </li>
        ))}
      </ol>
      <SpokenStatus>{last && `${last.role}: ${last.state}`}</SpokenStatus>
    </>
  );
}

interface MessageProps {
  readonly message: MessageView;
  readonly canRetry: boolean;
}

function Message({ message, canRetry }: MessageProps) {
  const confidant = useConfidant();
  const { id, body, step, state } = message;
  // Questions and answers share one type but not their controls: a question can be stopped while
  // it is queued or being sent, and asked again where canRetry permits; an answer carries its
  // step, sources and the helpful mark.
  if (message.role === 'user')
    return (
      <>
        <strong>{body}</strong> {state}
        {message.fault && `, ${message.fault}`}{' '}
        {(state === 'queued' || state === 'sending') && (
          <button type="button" onClick={() => attempt(() => confidant.cancelQuestion(id))}>
            Stop
          </button>
        )}
        {canRetry && (
          <button type="button" onClick={() => attempt(() => confidant.retryQuestion(id))}>
            Ask again
          </button>
        )}
      </>
    );
  // Blank lines split the body into paragraphs, and each takes the title at its own position. With
  // three paragraphs and two titles, the third stands without one.
  return (
    <>
      {body.split(/\n\s*\n/).map((paragraph, place) => (
        <p key={paragraph}>
          <em>{message.pathTitles[place]}</em> {paragraph}
        </p>
      ))}
      {message.crisisSupport && <p>Help: {JSON.stringify(message.crisisSupport.resources)}</p>}
      {step && (
        <label>
          <input
            type="checkbox"
            checked={step.isAdopted}
            onChange={() => attempt(() => confidant.toggleStepAction(id))}
          />{' '}
          {step.text} ({step.reason})
        </label>
      )}
      <p>{message.citations.map(({ title }) => title).join('; ')}</p>
      <button
        type="button"
        aria-pressed={message.isHelpful}
        onClick={() => attempt(() => confidant.setHelpful(id, !message.isHelpful))}
      >
        Helpful
      </button>
    </>
  );
}

/**
 * Lets the user type a question or tap a suggestion. Both ways lead through send, and typed text
 * is also kept as a draft per sign.
 */
function Composer({ signId }: { readonly signId: string }) {
  const confidant = useConfidant();
  const languageTag = languageTagOf(useText().localeName);
  const { platform, location } = useServices();
  const { clock } = platform;
  const [typed, setTyped] = useState('');
  const [suggestions, setSuggestions] = useState<readonly string[]>([]);
  const [keptMs, setKeptMs] = useState<number>();
  // A ref and not a state, because the draft may arrive later and its callback must see the value
  // of that moment, not the one from the render that started the loading.
  const isTouched = useRef(false);
  useEffect(() => {
    // Turned off by the cleanup, so an answer for an earlier sign or language is ignored when it
    // comes late.
    let isHere = true;
    // A stored draft fills the field only if the user hasn't typed since; otherwise it would
    // overwrite the new text.
    confidant.readDraft(signId).then(({ text }) => isHere && !isTouched.current && setTyped(text));
    // Suggestions are an extra: if loading them fails, the field still works and no toast appears.
    confidant
      .loadSuggestions(signId, languageTag)
      .then((questions) => isHere && setSuggestions(questions))
      .catch(() => {});
    return () => {
      isHere = false;
    };
  }, [confidant, signId, languageTag]);

  const type = (text: string) => {
    // Has to be set at the first change, before a draft that is still loading can arrive.
    isTouched.current = true;
    setTyped(text);
    confidant.putDraft(signId, { text });
  };
  // Checks access, makes sure there is a conversation, then queues the question. Each step needs
  // the one before it, and a failure in any of them ends the sending with the typed text still in
  // place.
  const send = async (question: string, pick?: AskPick) => {
    // Taken before the first await, so it marks the tap itself and not the end of the checks.
    const tappedAtMs = clock.now();
    const access = await confidant.checkAccess();
    // The access value becomes the text of the toast, and nothing is queued.
    if (access !== 'granted') throw new Error(access);
    const conversationId = await confidant.ensureConversation(signId);
    // The figure shown covers enqueueQuestion alone; the access check and the opening of the
    // conversation lie before it.
    const startedMs = performance.now();
    await confidant.enqueueQuestion({
      conversationId,
      question,
      languageTag,
      clientMessageId: randomUuidV4(),
      pick,
      regionCode: deviceCountry(location),
      contextFlags: { hasNote: false, hasPhotos: false },
      tappedAtMs,
    });
    setKeptMs(performance.now() - startedMs);
    // A tapped suggestion leaves alone what the user has typed meanwhile.
    if (!pick) setTyped('');
  };
  return (
    <form
      className={styles.composer}
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and load the page anew.
        event.preventDefault();
        attempt(() => send(typed));
      }}
    >
      <div className={styles.row}>
        {suggestions.map((question, index) => (
          <button
            key={question}
            type="button"
            onClick={() => attempt(() => send(question, { kind: 'opening', index }))}
          >
            {question}
          </button>
        ))}
      </div>
      <textarea
        aria-label="Question"
        value={typed}
        onChange={(event) => type(event.currentTarget.value)}
      />
      <div className={styles.row}>
        <button type="submit">Send</button>
        <output aria-label="Kept within">{keptMs && `${keptMs.toFixed(1)} ms`}</output>
      </div>
    </form>
  );
}

/** What is stored of each question that was ever asked here. */
function Intents() {
  const own = useReadings();
  const { store } = useServices().readings.repository;
  // Read for its changes alone: as a dependency of the effect below, a new revision makes the list
  // load again.
  const revision = useValue(store.revision);
  const [intents, setIntents] = useState<readonly AskIntent[]>([]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each change of the store may be one of them
  useEffect(() => {
    // A slow read for an earlier scope or revision must not replace the newer list.
    let isHere = true;
    listIntents(store, own.scope).then((list) => isHere && setIntents(list.map(readIntent)));
    return () => {
      isHere = false;
    };
  }, [store, own.scope, revision]);
  // Newest first, on a copy, so the state stays untouched. An intent without a creation time
  // counts as 0 and comes last.
  const shown = intents.toSorted((a, b) => (b.createdAt ?? 0) - (a.createdAt ?? 0));
  return (
    <div className={styles.intents}>
      <table>
        <thead>
          <tr>
            {['Question', 'State', 'Queued', 'Sent', 'Again at', 'Attempt'].map((title) => (
              <th key={title}>{title}</th>
            ))}
          </tr>
        </thead>
        <tbody>
          {shown.map((intent) => (
            <tr key={intent.id} data-testid={messageIdOf(intent.id)}>
              <td>{intent.message}</td>
              <td>
                {intent.state}
                {intent.cancelPending && ', to be cancelled'}
                {intent.waitsForNetwork && ', waits for the network'}
                {intent.error && `, ${intent.error}`}
              </td>
              <td>{timeText(intent.queuedAt)}</td>
              <td>{timeText(intent.dispatchedAt)}</td>
              <td>{timeText(intent.retryAt)}</td>
              <td>{intent.attempt ?? 0}</td>
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  );
}

/**
 * The catalogue finds the page by this id, which equals the file's name, so /catalogue/answers
 * loads this one module alone.
 */
export default {
  id: 'answers',
  title: 'Questions and their answers',
  Component: AnswersPage,
} satisfies CataloguePage;
