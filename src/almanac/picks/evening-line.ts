import type { QuestionLibrary } from '#backend/packs/question-library.ts';
import { eveningQuestionFor } from '#signs/engine/evening-question.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { stringHashFor } from '#signs/engine/string-hash.ts';

type Translations = readonly [english: string, japanese: string, traditional: string];

/** The questions that signs have without a library. */
// biome-ignore format: a question a line
const builtinQuestions: Readonly<Record<string, Translations>> = {
  '今天有哪一分钟，是完全属于你的？': ['Which minute today was entirely your own?', '今日、まるごと自分のものだった一分は？', '今天有哪一分鐘，是完全屬於你的？'],
  '今天最轻的一件事是什么？': ['What felt lightest today?', '今日、いちばん軽かったことは？', '今天最輕的一件事是什麼？'],
  '今天最想再看一次的是什么？': ['What from today would you most like to see again?', '今日、もう一度見たいものは？', '今天最想再看一次的是什麼？'],
  '这一路上，哪一个转弯最值得？': ['Which turn along the way was most worthwhile?', 'この道で、いちばん曲がってよかった角は？', '這一路上，哪一個轉彎最值得？'],
  '今天同行的人说的哪句话，你想记下来？': ['Which words from your companion today would you like to keep?', '今日、一緒にいた人の言葉で書きとめたいのは？', '今天同行的人說的哪句話，你想記下來？'],
  '今天推进的那一小步，明天从哪接上？': ['Where will you pick up tomorrow from today’s small step?', '今日進めた小さな一歩、明日はどこから続ける？', '今天推進的那一小步，明天從哪接上？'],
  '今天你放下了哪一件不必做的事？': ['What unnecessary task did you let go of today?', '今日、やらずに手放したことは？', '今天你放下了哪一件不必做的事？'],
  '今天你听懂了什么？': ['What did you come to understand today?', '今日、聞いてわかったことは？', '今天你聽懂了什麼？'],
  '有没有一句话，你其实还想说？': ['Is there something you still want to say?', 'まだ言いたかった一言はある？', '有沒有一句話，你其實還想說？'],
  '今天学到的东西，你会怎么讲给别人听？': ['How would you explain what you learned today to someone else?', '今日学んだことを、人にどう話す？', '今天學到的東西，你會怎麼講給別人聽？'],
  '哪一处你想再读一遍？': ['Which passage would you like to read again?', 'もう一度読みたい所は？', '哪一處你想再讀一遍？'],
  '今天出现的哪个念头，值得留到明天？': ['Which of today’s thoughts is worth keeping until tomorrow?', '今日浮かんだ考えで、明日まで取っておきたいのは？', '今天出現的哪個念頭，值得留到明天？'],
  '如果只保留一处，你保留哪一处？': ['If you kept just one part, which would it be?', '一か所だけ残すなら、どこを残す？', '如果只保留一處，你保留哪一處？'],
  '给今天选一个颜色，是什么？': ['What color would you choose for today?', '今日に色を選ぶなら、何色？', '給今天選一個顏色，是什麼？'],
  '今天你最想谢谢自己哪一点？': ['What would you most like to thank yourself for today?', '今日の自分に、いちばんありがとうと言いたいのは？', '今天你最想謝謝自己哪一點？'],
};

const columns: Readonly<Record<string, number>> = { en: 0, ja: 1, 'zh-Hant': 2 };

/** A question in a reader's language, or in English where nobody has translated it yet. */
export function localizeEveningQuestion(
  question: string,
  languageTag: string,
  library: QuestionLibrary | undefined,
  questionId?: string,
): string {
  if (languageTag === 'zh-Hans') return question;
  const entry =
    library?.questionsById.get(questionId ?? '') ??
    library?.questions.find(({ text }) => text['zh-Hans'] === question);
  const builtin = builtinQuestions[question];
  return (
    entry?.text[languageTag] ||
    builtin?.[columns[languageTag] ?? 0] ||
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
