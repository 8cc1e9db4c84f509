import { ValueNotifier } from '#base/notifier.ts';
import { useConfidant } from '#services/use-confidant.ts';
import type { MessageView } from '#store/confidant/message-view.ts';
import { useValue } from '#ui/use-value.ts';

const noMessages = new ValueNotifier<readonly MessageView[]>([]);

/** What was asked about a sign and answered, by whoever uses the app now. */
export function useMessages(signId: string) {
  const client = useConfidant();
  const { conversationId } = useValue(client.askSummaryWatch(signId));
  const messages = useValue(
    conversationId === undefined ? noMessages : client.messagesWatch(conversationId),
  );
  return { client, conversationId, messages };
}
