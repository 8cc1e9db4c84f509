import { expose } from 'comlink';
import type { ContentPack } from '../content/content-pack-service.ts';
import { actionPack } from './action-library.ts';
import { notesPack } from './hexagram-notes.ts';
import { questionPack } from './question-library.ts';

const kinds = [actionPack, questionPack, notesPack];

const parsePack = (name: string, text: string): ContentPack | undefined =>
  kinds.find((kind) => kind.name === name)?.parse(text);

export type PackParser = typeof parsePack;

expose(parsePack);
