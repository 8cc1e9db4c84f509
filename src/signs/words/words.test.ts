import { expect, test } from 'vitest';
import { textInNode } from '#l10n/build/text-in-node.ts';
import { sceneLabel } from './scene-label.ts';

test.each([
  ['zh', '学习', '工作'],
  ['zh_Hant', '學習', '工作'],
  ['en', 'Books', 'Work'],
  ['fr', 'Étude', 'Travail'],
] as const)(
  'in %s a scene has one name, by whatever word a sign has kept it',
  (name, ...labels) => {
    const text = textInNode(name);
    const words = [
      ['study', '学习', '读书'],
      ['work', '工作', '职场'],
    ];
    expect(words.map((each) => new Set(each.map((word) => sceneLabel(text, word))))).toEqual(
      labels.map((label) => new Set([label])),
    );
    expect(sceneLabel(text, '散步')).toBe('散步');
  },
);
