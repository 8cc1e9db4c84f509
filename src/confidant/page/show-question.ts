import { afterNextFrame } from '#ui/motion/frame-loop.ts';
import { messageElement } from '../turn/conversation.tsx';
import type { AskPage } from './ask-page.ts';

/** So long a suggestion rests in its row before it lifts off. */
const restMs = 160;

const settled = () =>
  new Promise<void>((resolve) => {
    afterNextFrame(() => setTimeout(resolve, restMs));
  });

/** Completes when the conversation on the page is as it is stored by now. */
export async function untilRead({ client, sign }: AskPage): Promise<void> {
  const summary = client.askSummaryWatch(sign.id);
  await summary.refresh();
  const { conversationId } = summary.value;
  if (conversationId !== undefined) await client.messagesWatch(conversationId).refresh();
}

/** Brings a question to the top, where it stays while its answer grows below it. */
export async function showQuestion(page: AskPage, questionId: string): Promise<void> {
  await untilRead(page);
  await settled();
  const scroll = page.paper.value?.scroll;
  const find = () => (scroll ? messageElement(scroll.element, questionId) : null);
  const question = find();
  if (!scroll || !question) return;
  if (await scroll.glideToElement(question)) scroll.hold(find);
}
