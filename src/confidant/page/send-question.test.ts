/*
 * Checks that sendQuestion turns away a second tap between storing a question and reading it back.
 * The fake page holds the summary's refresh open until read is called, so isSending is still true
 * when the second tap comes, although the first has already given its id.
 */
import { expect, test, vi } from 'vitest';
import { ValueNotifier } from '#base/notifier.ts';
import type { AskPage } from './ask-page.ts';
import { sendQuestion } from './send-question.ts';

/** A paper whose reader may ask, and whose messages take their time to be read. */
function slowPaper() {
  const asked: string[] = [];
  let read = () => {};
  const refresh = () =>
    new Promise<void>((resolve) => {
      read = resolve;
    });
  const page = {
    isOpen: true,
    isSending: new ValueNotifier(false),
    askedHere: new Set(),
    sign: { id: 'sign' },
    services: { platform: { clock: { now: () => 0 } }, location: {} },
    readings: {
      restoreSignEntry: async () => {},
      entryNoteBody: () => '',
      signPhotoRefs: () => [],
    },
    client: {
      access: { value: { allowsImages: true } },
      // The summary has no conversationId, so untilRead ends with this one refresh and needs no
      // messagesWatch.
      askSummaryWatch: () => ({ value: { questionCount: 0 }, refresh }),
      checkAccess: async () => 'granted',
      ensureConversation: async () => 'conversation',
      enqueueQuestion: async ({ question }: { readonly question: string }) => asked.push(question),
    },
  };
  // Wrapped, since each refresh replaces read; handed out directly, it would stay the empty
  // function from the start.
  return { page: page as unknown as AskPage, asked, read: () => read() };
}

test('a suggestion is asked once, however often it is tapped before its question is seen', async () => {
  const { page, asked, read } = slowPaper();
  const tap = () =>
    sendQuestion(page, 'en', { text: 'What now?', pick: { kind: 'opening', index: 0 } });
  expect(await tap()).toBeDefined();
  expect(await tap()).toBeUndefined();
  expect(asked).toEqual(['What now?']);
  read();
  await vi.waitFor(() => expect(page.isSending.value).toBe(false));
});
