/*
 * Parses the evening questions into a list and a map by id, both holding the same objects. A
 * question without scenes or status gets a default, while one without id or text makes readPack
 * give undefined for the whole pack.
 */
import type { PackKind } from '../content/content-pack-service.ts';
import { objectsAt, readPack, textAt, textsAt, translationsAt } from './read-pack.ts';

export interface EveningQuestion {
  readonly id: string;
  readonly text: Readonly<Record<string, string>>;
  readonly scenes: readonly string[];
  readonly status: string;
}

export interface QuestionLibrary {
  readonly contentVersion: string;
  readonly rule: string;
  readonly questions: readonly EveningQuestion[];
  /**
   * If an id occurs twice, the last question wins here, while the list keeps both.
   */
  readonly questionsById: ReadonlyMap<string, EveningQuestion>;
}

export const parseQuestionLibrary = (text: string): QuestionLibrary | undefined =>
  readPack(text, [1], (document) => {
    const questions = objectsAt(document, 'questions').map((question) => ({
      id: textAt(question, 'id'),
      text: translationsAt(question, 'text'),
      scenes: textsAt(question, 'scenes', ['*']),
      status: textAt(question, 'status', 'live'),
    }));
    return {
      contentVersion: textAt(document, 'contentVersion'),
      rule: textAt(document, 'rule', 'evening/2'),
      questions,
      questionsById: new Map(questions.map((question) => [question.id, question])),
    };
  });

export const questionPack: PackKind<QuestionLibrary> = {
  name: 'questions',
  path: 'questions/v1',
  timeoutMs: 6000,
  parse: parseQuestionLibrary,
};
