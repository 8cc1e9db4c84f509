/*
 * Shows a conversation in a state chosen by name and lets people act on it without a server. The
 * chosen talk only seeds the state of `Talk`; from then on the deeds change that state, and timers
 * stand in for the service that answers. A new question goes through sending to done, and its
 * answer is appended after a fixed wait. Choosing another name mounts a new `Talk`, so what was
 * changed in the last one is gone.
 */
import { useState } from 'react';
import { ValueNotifier } from '#base/notifier.ts';
import { useServices } from '#services/use-services.ts';
import type { AccessSnapshot } from '#store/confidant/access-snapshot.ts';
import type { MessageView } from '#store/confidant/message-view.ts';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { showToast } from '#ui/sheets/toast.ts';
import styles from './ask.catalogue.module.css';
import { sampleAnswer, sampleQuestion, sampleTalks } from './ask-samples.ts';
import { Conversation } from './turn/conversation.tsx';
import { launchMs, type SuggestionLaunch } from './turn/suggestion-launch.ts';
import type { TurnDeeds } from './turn/turn-deeds.ts';

const suggestions = [
  'What is this sign asking me to look at?',
  'Where does the moving line touch what I am going through?',
  'What could I leave alone for now?',
];

const answerMs = 4000;

/**
 * A talk that says nothing about a limit passes undefined, which counts as not limited.
 */
const accessWith = (isLimited: boolean | undefined): AccessSnapshot => ({
  gate: 'none',
  isAllowed: !isLimited,
  reason: undefined,
  allowsImages: true,
  limit: isLimited ? { code: 'fair_use_daily', resetAtMs: undefined } : undefined,
});

/** Conversations in each of their states. In each of them one can ask, and is answered. */
function AskSamples() {
  const { clock } = useServices().platform;
  // Made once, so the times in the samples don't move along with the clock at each render.
  const [talks] = useState(() => sampleTalks(clock.now()));
  const [name, setName] = useState('answered');
  return (
    <main className={styles.page}>
      <label>
        Conversation{' '}
        <select value={name} onChange={({ target }) => setName(target.value)}>
          {Object.keys(talks).map((each) => (
            <option key={each}>{each}</option>
          ))}
        </select>
      </label>
      <Talk key={name} {...talks[name]!} />
    </main>
  );
}

type TalkProps = ReturnType<typeof sampleTalks>[string];

function Talk({ messages: given, hasNetwork = true, isLimited }: TalkProps) {
  const { clock } = useServices().platform;
  // `given` is read on the first render only; the key that `AskSamples` sets is what brings in
  // another talk.
  const [messages, setMessages] = useState(given);
  const [arrivals, setArrivals] = useState<ReadonlyMap<string, number>>(new Map());
  const [launch, setLaunch] = useState<SuggestionLaunch>();
  const [flash] = useState(() => new ValueNotifier<string | undefined>(undefined));

  // Works on the list as it is when the update runs, not as it was when a timer was set, so
  // messages added during the wait survive. An id that isn't in the list changes nothing.
  const change = (id: string, changed: (message: MessageView) => Partial<MessageView>) =>
    setMessages((all) =>
      all.map((message) => (message.id === id ? { ...message, ...changed(message) } : message)),
    );

  function answerSoon(id: string): void {
    setTimeout(() => {
      const answer = sampleAnswer(id, clock.now());
      // A copy, because React skips the update when it is handed the same map again. The key is
      // the answer's id, not the question's.
      setArrivals((before) => new Map(before).set(answer.id, clock.now()));
      change(id, () => ({ state: 'done' }));
      setMessages((all) => [...all, answer]);
    }, answerMs);
  }

  const deeds: TurnDeeds = {
    ask({ pick, suggestions: from }) {
      // The same id goes to the launch, the message and the timer, which is how the launch and the
      // later answer find this question.
      const id = `question ${clock.now()}`;
      const body = from[pick.index]!;
      setLaunch({ pick, suggestions: from, startedAtMs: clock.now(), questionId: id });
      setMessages((all) => [...all, sampleQuestion(id, clock.now(), { body, state: 'sending' })]);
      // Ends the launch by the clock, independently of the answer, which has a timer of its own.
      setTimeout(() => setLaunch(undefined), launchMs);
      answerSoon(id);
    },
    askAgain(id) {
      // The old fault has to be cleared by name, since the spread in `change` would otherwise keep
      // it beside the new state.
      change(id, () => ({ state: 'sending', fault: undefined }));
      answerSoon(id);
    },
    stop: (id) => change(id, () => ({ state: 'stopped' })),
    setHelpful: (id, isHelpful) => change(id, () => ({ isHelpful })),
    // The category "other" is rejected and the rest succeed, so both outcomes of a report can be
    // seen.
    async report(_, category) {
      if (category === 'other') throw new Error('This one cannot be sent');
    },
    // A message without a step keeps it undefined.
    toggleStep: (id) =>
      change(id, ({ step }) => ({ step: step && { ...step, isAdopted: !step.isAdopted } })),
    openCitation: ({ title }) => showToast(title),
  };

  return (
    <div className={styles.paper}>
      <Conversation
        messages={messages}
        suggestions={suggestions}
        access={accessWith(isLimited)}
        isBusy={false}
        hasNetwork={hasNetwork}
        arrivals={arrivals}
        deeds={deeds}
        launch={launch}
        renderLaunch={({ source, target }) => (
          <div className={styles.launch} data-launch>
            <div>{source}</div>
            <div>{target}</div>
          </div>
        )}
        flash={flash}
      />
      <button type="button" onClick={() => (flash.value = messages.at(-1)?.id)}>
        Light up the last turn
      </button>
    </div>
  );
}

export default { id: 'ask', title: 'Conversation', Component: AskSamples } satisfies CataloguePage;
