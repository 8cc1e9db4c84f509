/*
 * Gathers what the conversation at the end of a paper needs and passes it down: messages, arrivals
 * and suggestions from one hook, access and network from the client, sending and launch from the
 * page. AnswerRoom has to follow Conversation directly, because it watches the size of the element
 * before it. An offer that belongs to no answer is counted under the sign's id.
 */
import { useText } from '#l10n/use-text.tsx';
import { Section } from '#reading/deep/paper-section.tsx';
import { useValue } from '#ui/use-value.ts';
import { Conversation } from '../turn/conversation.tsx';
import { AnswerRoom } from './answer-room.tsx';
import type { AskPage } from './ask-page.ts';
import { LaunchFlyIn } from './launch-fly-in.tsx';
import { countOffer } from './suggestion-counts.ts';
import { useConversation } from './use-conversation.ts';
import { useShownMessages } from './use-shown-messages.ts';
import { useTurnDeeds } from './use-turn-deeds.ts';

/** The last part of a paper: what was asked about its sign, and answered. */
export function AskSection({ page }: { readonly page: AskPage }) {
  const text = useText();
  const { client, messages, arrivals, suggestions } = useConversation(page);
  const access = useValue(client.access);
  const hasNetwork = useValue(client.hasNetwork);
  const isBusy = useValue(page.isSending);
  const launch = useValue(page.launch);
  const deeds = useTurnDeeds(page);
  // Gets the same messages and arrivals as the Conversation below, so both work from one state.
  useShownMessages(page, { messages, arrivals });
  return (
    <Section name="ask" title={text('askAction')}>
      <Conversation
        {...{ messages, arrivals, suggestions, access, hasNetwork, isBusy, launch, deeds }}
        renderLaunch={(parts) => <LaunchFlyIn {...parts} />}
        flash={page.flash}
        onOffer={(kind, answerId = page.sign.id) =>
          countOffer(page.services.touchpointStats, kind, answerId)
        }
      />
      <AnswerRoom page={page} messages={messages} />
    </Section>
  );
}
