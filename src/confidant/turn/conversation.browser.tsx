/*
 * Runs the whole conversation in a real browser, with a device held in memory and spies for the
 * deeds. Each test sets up a stage, shows messages on it, often several times in a row, and looks
 * at what a reader or a listener would meet: the feedback sheet, the offers below a turn, the
 * spoken status and the wrapping of sources. Checks poll or wait, since rendering and arrivals
 * take time.
 */
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { pause } from '#base/pause.ts';
import { loadText } from '#l10n/load-text.ts';
import { TextProvider } from '#l10n/use-text.tsx';
import type { AppServices } from '#services/services.ts';
import { ServicesContext } from '#services/use-services.ts';
import type { AccessSnapshot } from '#store/confidant/access-snapshot.ts';
import { memoryDevice } from '#store/stores.fixture.ts';
import { appLayers } from '#ui/pages/layer-stack.ts';
import { UiRoot } from '#ui/pages/ui-root.tsx';
import { sampleAnswer, sampleQuestion, sampleTalks } from '../ask-samples.ts';
import { Conversation } from './conversation.tsx';
import type { ConversationProps } from './conversation-props.ts';
import type { TurnDeeds } from './turn-deeds.ts';

/**
 * Access that holds nothing back; a test spreads it and changes what it needs.
 */
const open: AccessSnapshot = {
  gate: 'none',
  isAllowed: true,
  reason: undefined,
  allowsImages: true,
  limit: undefined,
};

/**
 * Made anew for each stage, so calls do not carry over. With satisfies the spies keep their mock
 * types, which lets a test make report reject.
 */
const deeds = () =>
  ({
    ask: vi.fn(),
    askAgain: vi.fn(),
    stop: vi.fn(),
    setHelpful: vi.fn(),
    report: vi.fn(async () => {}),
    toggleStep: vi.fn(),
    openCitation: vi.fn(),
  }) satisfies TurnDeeds;

/**
 * Showing again renders into the same root, so components keep their state from one show to the
 * next. Each stage has a root of its own, and two can be on the page at once.
 */
async function stage() {
  const { platform } = await memoryDevice();
  const text = await loadText('en');
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  onTestFinished(() => {
    // Sheets live in layers that stages share, so one left open would reach into the next test.
    appLayers.closeAll();
    root.unmount();
  });
  const done = deeds();
  const show = (props: Partial<ConversationProps>) =>
    root.render(
      <ServicesContext value={{ platform } as AppServices}>
        <TextProvider text={text}>
          <UiRoot>
            <Conversation
              messages={[]}
              suggestions={[]}
              access={open}
              isBusy={false}
              hasNetwork
              arrivals={new Map()}
              deeds={done}
              {...props}
            />
          </UiRoot>
        </TextProvider>
      </ServicesContext>,
    );
  return { show, deeds: done, talks: sampleTalks(platform.clock.now()), clock: platform.clock };
}

const part = (id: string) => page.getByTestId(id);

test('a report that could not be sent keeps what was chosen, and can be sent again', async () => {
  const { show, deeds, talks } = await stage();
  // Just the first report fails; the next falls back to the spy that resolves.
  deeds.report.mockRejectedValueOnce(new Error('No network'));
  show(talks.answered!);
  await part('ask-feedback').click();
  await expect.element(part('ask-feedback-submit')).toBeDisabled();
  await part('ask-feedback-toneUnfit').click();
  await userEvent.fill(part('ask-feedback-note'), '  Too stern ');
  await part('ask-feedback-submit').click();
  await expect.element(part('ask-feedback-submit')).toBeEnabled();
  await expect.element(part('ask-feedback-toneUnfit')).toHaveAttribute('aria-pressed', 'true');
  await part('ask-feedback-submit').click();
  await expect.element(page.getByText('Feedback sent')).toBeInTheDocument();
  // Two equal calls show that the failed try lost neither the reason nor the note, and that the
  // note was trimmed both times.
  expect(deeds.report.mock.calls).toEqual(
    Array(2).fill(['answer to first', 'toneUnfit', 'Too stern']),
  );
});

test('only what may be asked again offers it, and helplines stay at hand', async () => {
  const { show, talks } = await stage();
  // Gives the ids in the order of this list, whatever their place on the page, so the expected
  // lists have to keep to it too.
  const offered = () =>
    ['ask-retry', 'ask-stop', 'ask-quota-help-line', 'ask-follow-up-0'].filter((id) =>
      part(id).query(),
    );
  // Any limit closes the conversation to questions: the stopped turn loses its retry and the help
  // line appears.
  const limited = { ...open, isAllowed: false, limit: { code: 'daily', resetAtMs: undefined } };
  const cases = [
    ['failed: network', open, ['ask-retry']],
    ['failed: withheld', open, []],
    ['failed: crisis', open, ['ask-quota-help-line']],
    ['stopped', limited, ['ask-quota-help-line']],
    ['sending', open, ['ask-stop']],
    ['answered', open, ['ask-follow-up-0']],
  ] as const;
  // The cases share one stage, so each also proves that the offers of the case before have gone.
  for (const [name, access, expected] of cases) {
    show({ ...talks[name]!, access });
    await expect.poll(offered, { message: name }).toEqual(expected);
  }
});

test('an answer that comes is said once and as one, and one that was there is not', async () => {
  const { show, clock } = await stage();
  const now = clock.now();
  // Finds the first status region on the page, which is that of the first stage.
  const said = () => document.querySelector('[role="status"]')!.textContent;
  const question = sampleQuestion('one', now, { state: 'sending' });
  show({ messages: [question] });
  await expect.poll(said).toContain('Reading');
  const answer = sampleAnswer('one', now, { body: 'First.\n\nSecond.' });
  const messages = [{ ...question, state: 'done' as const }, answer];
  show({ messages, arrivals: new Map([[answer.id, now]]) });
  await expect.poll(said).toBe('First.\n\nSecond.');
  // The region empties again after it has spoken.
  await expect.poll(said).toBe('');

  const other = await stage();
  // The same messages without arrivals count as old. The first stage is still mounted, hence the
  // last colophon and the last status below.
  other.show({ messages });
  await expect.element(part('ask-colophon').last()).toBeInTheDocument();
  // Time in which a wrong announcement would show up; a check made at once would pass before it
  // could come.
  await pause(700);
  expect([...document.querySelectorAll('[role="status"]')].at(-1)!.textContent).toBe('');
});

test('sources that do not fit beside the rest have lines of their own, each ending with its dot', async () => {
  const { show, clock } = await stage();
  const now = clock.now();
  // The first title is too long to share a line with the second at the width set below.
  const citations = [
    'The Marrying Maiden · Top Six, where the basket is empty',
    'The Marrying Maiden',
  ].map((title, place) => ({
    kind: 'hexagram' as const,
    hexagram: 54,
    line: place + 1,
    title,
  }));
  document.body.style.inlineSize = '340px';
  onTestFinished(() => document.body.removeAttribute('style'));
  show({ messages: [sampleQuestion('one', now), sampleAnswer('one', now, { citations })] });
  await expect.element(part('ask-colophon-sources')).toBeInTheDocument();
  const sources = part('ask-colophon-sources').element();
  const bottomOf = (element: Element) => element.getBoundingClientRect().bottom;
  // The feedback button has to begin below the sources and not beside them, with 12 pixels of
  // slack for its padding.
  expect(part('ask-feedback').element().getBoundingClientRect().top).toBeGreaterThan(
    bottomOf(sources) - 12,
  );
  const [first] = sources.querySelectorAll('button, [role="button"]');
  const dot = [...sources.querySelectorAll('span')].find(
    ({ textContent }) => textContent === '\u00A0·',
  );
  // Bottom edges less than 6 pixels apart mean the same line; a dot that had slipped to the next
  // would be a whole line lower.
  expect(Math.abs(bottomOf(dot!) - bottomOf(first!))).toBeLessThan(6);
});
