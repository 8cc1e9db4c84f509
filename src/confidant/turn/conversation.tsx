/*
 * Chooses what stands in the conversation at a given moment: the turns, a question being launched,
 * suggestions to begin with or follow-ups, a link to help, and the status read to listeners. The
 * access and the launch decide most of it, and the parts get the same props passed through.
 */
import type { AccessSnapshot } from '#store/confidant/access-snapshot.ts';
import { SpokenStatus } from '#ui/text/spoken-status.tsx';
import { SupportLink } from '../support/show-support.tsx';
import type { ConversationProps } from './conversation-props.ts';
import { FollowUps } from './follow-ups.tsx';
import { LaunchedTurn } from './launched-turn.tsx';
import { OpeningSuggestions } from './suggestions.tsx';
import { Turns } from './turns.tsx';
import { useNews } from './use-news.ts';

/** Where a question or an answer stands on the page. */
export const messageElement = (within: ParentNode, messageId: string): HTMLElement | null =>
  within.querySelector<HTMLElement>(`[data-message="${CSS.escape(messageId)}"]`);

/** A guest, too, may begin: what they lack is asked for then. */
const takesQuestions = ({ gate, limit }: AccessSnapshot): boolean =>
  gate !== 'unavailable' && limit === undefined;

/** All that was asked and answered about a sign, or what one could begin with. */
export function Conversation(props: ConversationProps) {
  // While a launch runs, LaunchedTurn takes over and both kinds of suggestions are held back. An
  // opening launch also leaves out the turns; a follow-up keeps them above it.
  const { messages, suggestions, access, isBusy, deeds, launch } = props;
  const news = useNews(props);
  const isOpen = takesQuestions(access);
  const last = messages.at(-1);
  // Looks at the last message alone, so the link goes once something newer follows, unless a limit
  // keeps it.
  const isInDanger = last?.state === 'failed' && last.fault === 'crisis';
  return (
    <section data-testid="ask-conversation">
      {launch?.pick.kind !== 'opening' && <Turns {...props} canAskAgain={isOpen && !isBusy} />}
      {launch && <LaunchedTurn {...props} launch={launch} />}
      {!launch && isOpen && messages.length === 0 && suggestions && (
        <OpeningSuggestions
          suggestions={suggestions}
          onShown={() => props.onOffer?.('opening')}
          onPick={(index, element) =>
            deeds.ask({ pick: { kind: 'opening', index }, suggestions, element })
          }
        />
      )}
      {!launch && isOpen && !isBusy && <FollowUps {...props} />}
      {(access.limit || isInDanger) && <SupportLink messages={messages} />}
      <SpokenStatus>{news}</SpokenStatus>
    </section>
  );
}
