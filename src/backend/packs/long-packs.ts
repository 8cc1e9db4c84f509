import type { ContentPack, PackKind } from '../content/content-pack-service.ts';
import { actionPack } from './action-library.ts';
import { notesPack } from './hexagram-notes.ts';
import { questionPack } from './question-library.ts';

/** Packs so long that the page would stand still while it parsed them. A worker does it. */
export const longPacks: readonly PackKind<ContentPack>[] = [actionPack, questionPack, notesPack];
