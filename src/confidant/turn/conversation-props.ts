import type { ReactNode } from 'react';
import type { ValueNotifier } from '#base/notifier.ts';
import type { AccessSnapshot } from '#store/confidant/access-snapshot.ts';
import type { MessageView } from '#store/confidant/message-view.ts';
import type { AskPick } from '#store/confidant/vocabulary.ts';
import type { LaunchParts, SuggestionLaunch } from './suggestion-launch.ts';
import type { TurnDeeds } from './turn-deeds.ts';

export interface ConversationProps {
  readonly messages: readonly MessageView[];
  /** Questions to begin with; missing while nobody knows whether anything was asked. */
  readonly suggestions: readonly string[] | undefined;
  readonly access: AccessSnapshot;
  /** A question is being stored. */
  readonly isBusy: boolean;
  readonly hasNetwork: boolean;
  /** When answers arrived before the reader's eyes, by their ids: only those write themselves in. */
  readonly arrivals: ReadonlyMap<string, number>;
  readonly deeds: TurnDeeds;
  /** Tells that suggestions are seen, and below which answer. */
  readonly onOffer?: ((kind: AskPick['kind'], answerId?: string) => void) | undefined;
  readonly launch?: SuggestionLaunch | undefined;
  readonly renderLaunch?: (parts: LaunchParts) => ReactNode;
  /** The id of a message whose turn is to light up for a moment; the turn takes it out again. */
  readonly flash?: ValueNotifier<string | undefined>;
}
