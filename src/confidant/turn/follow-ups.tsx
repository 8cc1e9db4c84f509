/*
 * Offers the follow-up questions of the last message and hands a picked one to the deeds.
 */
import { Arrival, RiseReveal } from '../ink/arrival.tsx';
import type { ConversationProps } from './conversation-props.ts';
import { paragraphsOf } from './paragraphs.ts';
import { FollowUpList } from './suggestions.tsx';

type FollowUpsProps = Pick<ConversationProps, 'messages' | 'arrivals' | 'deeds' | 'onOffer'>;

/** What could be asked next, once the last question has its answer. */
export function FollowUps({ messages, arrivals, deeds, onOffer }: FollowUpsProps) {
  const answer = messages.at(-1);
  // Looks through all messages, since a question further up may still be waiting for its answer.
  const isWaiting = messages.some(({ state }) => state === 'queued' || state === 'sending');
  if (!answer || isWaiting || answer.crisisSupport || answer.followUps.length === 0) return null;
  // The list rises after the text: with three paragraphs at 0 to 2 it takes index 5, which leaves
  // two steps free between them. The id as key starts a new arrival for each answer.
  const { id, body, followUps } = answer;
  return (
    <Arrival key={id} atMs={arrivals.get(id)}>
      <RiseReveal index={paragraphsOf(body).length + 2}>
        <FollowUpList
          suggestions={followUps}
          onShown={() => onOffer?.('followUp', id)}
          onPick={(index, element) =>
            deeds.ask({ pick: { kind: 'followUp', index }, suggestions: followUps, element })
          }
        />
      </RiseReveal>
    </Arrival>
  );
}
