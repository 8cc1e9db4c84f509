/*
 * Shows a picked suggestion turning into a question: the list it left as the source, and the turn
 * it becomes as the target. A given renderLaunch receives both and arranges them; without one the
 * target stands alone.
 */
import type { ConversationProps } from './conversation-props.ts';
import { NewDay } from './day-divider.tsx';
import styles from './launched-turn.module.css';
import { QuestionStatus } from './question-status.tsx';
import type { SuggestionLaunch } from './suggestion-launch.ts';
import { FollowUpList, OpeningSuggestions } from './suggestions.tsx';
import { Turn } from './turn.tsx';

interface LaunchedTurnProps
  extends Pick<ConversationProps, 'messages' | 'hasNetwork' | 'renderLaunch'> {
  readonly launch: SuggestionLaunch;
}

/** The suggestions on their way out, and the question that one of them becomes. */
export function LaunchedTurn(props: LaunchedTurnProps) {
  const { messages, hasNetwork, launch, renderLaunch } = props;
  const { pick, suggestions, startedAtMs, questionId } = launch;
  const isFirst = pick.kind === 'opening';
  const List = isFirst ? OpeningSuggestions : FollowUpList;
  // Once stored, the new question is among the messages too. Left in, it would be compared with
  // itself and no new day would be told.
  const before = messages.findLast(({ role, id }) => role === 'user' && id !== questionId);
  // Until a message with the launched id turns up, the question is made from the picked suggestion
  // and shown as queued; after that the stored one takes over.
  const question = messages.find(({ id }) => id === questionId) ?? {
    id: questionId ?? '',
    body: suggestions[pick.index] ?? '',
    createdAtMs: startedAtMs,
    state: 'queued' as const,
    fault: undefined,
    photos: [],
  };
  const target = (
    <Turn question={question} isFirst={isFirst} isLast>
      <div className={styles.status}>
        <QuestionStatus question={question} hasNetwork={hasNetwork} />
      </div>
    </Turn>
  );
  return (
    <>
      {before && <NewDay atMs={startedAtMs} afterMs={before.createdAtMs} />}
      {renderLaunch
        ? renderLaunch({
            source: <List suggestions={suggestions} launched={pick.index} />,
            target,
          })
        : target}
    </>
  );
}
