/*
 * Computes a sign, picks actions and an evening question by what it says of the day, then computes
 * it again with the picks in the request. The first result is returned as it is when there is
 * neither an active library nor a question. Both selections get the same seed.
 */
import type { ActionLibrary } from '#backend/packs/action-library.ts';
import type { QuestionLibrary } from '#backend/packs/question-library.ts';
import { hemisphereOf } from '#calendar/ambient-sky.ts';
import type { CastingRequest } from '#signs/engine/casting-request.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { ActionHistoryEntry } from '#store/readings/sign-history.ts';
import { pickEveningQuestion } from './pick-evening-question.ts';
import {
  type ActionSelection,
  actionTextsOf,
  isActionLibraryActive,
  selectDailyActions,
} from './select-daily-actions.ts';

export interface DailyPacks {
  readonly library?: ActionLibrary | undefined;
  readonly eveningLibrary?: QuestionLibrary | undefined;
}

export interface DailyActionsOptions {
  readonly displayLanguage?: string;
  readonly textLanguage?: string;
  readonly latitudeDegrees?: number | undefined;
  readonly history?: readonly ActionHistoryEntry[];
  readonly reportGaps?: (selection: ActionSelection) => void;
}

/** Computes a sign together with three actions for its day, one to ease it, and a question. */
export function attachDailyActions(
  request: CastingRequest,
  seedId: string,
  packs: DailyPacks,
  options: DailyActionsOptions = {},
): SignResult {
  const { displayLanguage = 'zh-Hans', history = [] } = options;
  const { eveningLibrary } = packs;
  // An inactive library counts as absent for the rule and the selection, although the engine is
  // still given `packs` unchanged.
  const library = packs.library && isActionLibraryActive(packs.library) ? packs.library : undefined;
  const withRule = library && {
    actionRule: 'actions/2',
    libraryVersion: library.contentVersion,
  };
  // The picks hang on what the first computation says of the day.
  const sign = SignEngine.compute({ ...request, ...withRule }, packs);
  const selection = library && selectionFor(sign, library, seedId, options);
  // Readings without an evening question become empty lists, which `flatMap` drops from the asked
  // ids.
  const question = pickEveningQuestion(sign, eveningLibrary, {
    seedId,
    displayLanguage,
    askedIds: history.flatMap(({ eveningQuestionId }) => eveningQuestionId ?? []),
  });
  if (!library && !question) return sign;
  // This starts again from the caller's request, so the action rule of the first pass isn't
  // carried over by itself. It comes back only with at least one picked action; an empty selection
  // leaves out the rule, the version and the ids together, and a question can still be added
  // alone.
  return SignEngine.compute(
    {
      ...request,
      ...(selection &&
        selection.actions.length > 0 && {
          ...withRule,
          actionIds: selection.actions.map(({ id }) => id),
          actionTexts: actionTextsOf(selection),
          easeId: selection.ease?.id,
        }),
      ...(question && { eveningQuestionId: question.id, eveningQuestionText: question.text }),
    },
    packs,
  );
}

function selectionFor(
  sign: SignResult,
  library: ActionLibrary,
  seedId: string,
  { latitudeDegrees, history, textLanguage, reportGaps }: DailyActionsOptions,
): ActionSelection {
  // The latitude is compared with undefined because 0, the equator, is a real value that a plain
  // truth test would drop.
  const selection = selectDailyActions(sign, library, {
    seedId,
    history,
    textLanguage,
    hemisphere: latitudeDegrees === undefined ? undefined : hemisphereOf(latitudeDegrees),
  });
  // Called for each selection, even one without gaps, and before the sign is computed again.
  reportGaps?.(selection);
  return selection;
}
