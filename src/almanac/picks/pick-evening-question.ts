import type { QuestionLibrary } from '#backend/packs/question-library.ts';
import { fnv1aUtf16 } from '#base/fnv1a.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';

export interface EveningPick {
  readonly id: string;
  /** In Simplified Chinese, as signs keep it; whoever shows it looks it up by its id. */
  readonly text: string;
}

interface EveningOptions {
  readonly seedId: string;
  /** The language that the user reads; a library that doesn't speak it stays out of the way. */
  readonly displayLanguage: string;
  readonly askedIds?: readonly string[];
}

const hasLiveQuestionIn = ({ questions }: QuestionLibrary, languageTag: string): boolean =>
  questions.some(({ status, text }) => status === 'live' && Boolean(text[languageTag]));

export function pickEveningQuestion(
  { input, inputKey }: SignResult,
  library: QuestionLibrary | undefined,
  { seedId, displayLanguage, askedIds = [] }: EveningOptions,
): EveningPick | undefined {
  if (library?.rule !== 'evening/2' || !hasLiveQuestionIn(library, displayLanguage))
    return undefined;
  const candidates = library.questions.filter(
    ({ status, scenes, text }) =>
      status === 'live' &&
      (scenes.includes('*') || scenes.includes(input.scene)) &&
      Boolean(text['zh-Hans']),
  );
  const unasked = candidates.filter(({ id }) => !askedIds.includes(id));
  const fresh = unasked.length > 0 ? unasked : candidates;
  const seedText = ['evening/2', library.contentVersion, seedId, inputKey].join('|');
  const question = fresh[fnv1aUtf16(seedText) % fresh.length];
  return question && { id: question.id, text: question.text['zh-Hans']! };
}
