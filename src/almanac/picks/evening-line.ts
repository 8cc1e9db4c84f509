import type { QuestionLibrary } from '#backend/packs/question-library.ts';
import type { TextsByLanguage } from '#signs/engine/content-libraries.ts';
import { eveningQuestionFor } from '#signs/engine/evening-question.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { stringHashFor } from '#signs/engine/string-hash.ts';
import builtin from './builtin-questions.data.json' with { type: 'json' };

/** The questions that signs have without a library, in other languages. */
const builtinQuestions: Readonly<Record<string, TextsByLanguage>> = builtin;

/** A question in a reader's language, or in English where nobody has translated it yet. */
function localizeEveningQuestion(
  question: string,
  languageTag: string,
  library: QuestionLibrary | undefined,
  questionId?: string,
): string {
  if (languageTag === 'zh-Hans') return question;
  const entry =
    library?.questionsById.get(questionId ?? '') ??
    library?.questions.find(({ text }) => text['zh-Hans'] === question);
  const own = builtinQuestions[question];
  return (
    entry?.text[languageTag] ||
    own?.[languageTag] ||
    own?.en ||
    (languageTag !== 'zh-Hant' && entry?.text.en) ||
    question
  );
}

/** The evening question of a sign, for a reader of that language. */
export function eveningLineOf(
  { input, inputKey, content }: SignResult,
  languageTag: string,
  library: QuestionLibrary | undefined,
): string {
  const id = input.eveningQuestionId;
  const isSpoken = Boolean(library?.questionsById.get(id ?? '')?.text[languageTag]);
  if (languageTag.startsWith('zh') || isSpoken) {
    return localizeEveningQuestion(content.evening, languageTag, library, id);
  }
  const hash = stringHashFor(input.hashRule);
  const own = eveningQuestionFor({ scene: input.scene }, undefined, (more) =>
    hash(inputKey + more),
  );
  return localizeEveningQuestion(own, languageTag, library);
}
