/*
 * Finds the question to ask in the evening for a sign. What was chosen at the cast comes first, as
 * stored text or else by its id from the library; failing that, a hash picks one of the scene's
 * two built-in questions.
 */
import type { CastingRequest } from './casting-request.ts';
import type { EveningLibrary } from './content-libraries.ts';
import type { SceneKey } from './scenes.ts';
import type { HashWithKey } from './string-hash.ts';

/** Two for each scene. */
export const defaultEveningQuestions: Readonly<Record<SceneKey, readonly [string, string]>> = {
  daily: ['今天有哪一分钟，是完全属于你的？', '今天最轻的一件事是什么？'],
  travel: ['今天最想再看一次的是什么？', '这一路上，哪一个转弯最值得？'],
  family: ['今天最想再看一次的是什么？', '今天同行的人说的哪句话，你想记下来？'],
  work: ['今天推进的那一小步，明天从哪接上？', '今天你放下了哪一件不必做的事？'],
  chat: ['今天你听懂了什么？', '有没有一句话，你其实还想说？'],
  study: ['今天学到的东西，你会怎么讲给别人听？', '哪一处你想再读一遍？'],
  create: ['今天出现的哪个念头，值得留到明天？', '如果只保留一处，你保留哪一处？'],
  review: ['给今天选一个颜色，是什么？', '今天你最想谢谢自己哪一点？'],
};

function eveningQuestionText(library: EveningLibrary | undefined, id: string): string | undefined {
  return library?.questionsById.get(id)?.text['zh-Hans'];
}

/** The question chosen when the sign was cast, or else one of the scene's own. */
export function eveningQuestionFor(
  request: Pick<CastingRequest, 'scene' | 'eveningQuestionId' | 'eveningQuestionText'>,
  library: EveningLibrary | undefined,
  hashWithKey: HashWithKey,
): string {
  const { scene, eveningQuestionId: id } = request;
  // The stored text wins over the library, so a newer pack can't reword it. Without an id, even a
  // stored text is passed over.
  const chosen =
    id === undefined ? '' : request.eveningQuestionText || eveningQuestionText(library, id);
  if (chosen) return chosen;
  // `hasOwn` keeps inherited names such as 'toString' from passing as scenes; unknown ones use the
  // daily pair.
  const own = Object.hasOwn(defaultEveningQuestions, scene) ? (scene as SceneKey) : 'daily';
  const questions = defaultEveningQuestions[own];
  // The hash must be a non-negative integer: 7 picks index 1, while -1 would pick nothing.
  return questions[hashWithKey('') % questions.length]!;
}
