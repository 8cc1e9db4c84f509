import type { FixedMessageKey, Text } from '#l10n/text.ts';

/** Kept signs name their scene by its key, or in the Chinese words of their time. */
const sceneLabels: readonly (readonly [words: readonly string[], label: FixedMessageKey])[] = [
  [['daily', '日常'], 'sceneDaily'],
  [['family', '亲子'], 'sceneParentChild'],
  [['travel', '出游', '行走'], 'sceneOutings'],
  [['study', '学习', '读书'], 'sceneBooks'],
  [['work', '工作', '职场'], 'sceneWork'],
  [['chat', '沟通'], 'sceneChatLabel'],
  [['create', '创作'], 'sceneCreateLabel'],
  [['review', '复盘'], 'sceneReviewLabel'],
];

/** A scene in the reader's language; one that nobody knows stays as it is. */
export function sceneLabel(text: Text, scene: string): string {
  const label = sceneLabels.find(([words]) => words.includes(scene))?.[1];
  return label ? text(label) : scene;
}
