/*
 * Holds the scenes a cast can be set in and fills the names into their texts. castSceneFor turns
 * the stored key into a scene, and fillPlaceholders then uses that scene's label where the request
 * names no place.
 */
import type { CastingRequest } from './casting-request.ts';

export type SceneKey =
  'daily' | 'travel' | 'family' | 'work' | 'chat' | 'study' | 'create' | 'review';

/** What an action may need: the user says which of these the day offers. */
export type Condition = 'child' | 'companion' | 'night' | 'outdoor' | 'tools';

export interface CastScene {
  readonly key: SceneKey;
  readonly label: string;
  readonly glyph: string;
  readonly prompt: string;
  readonly titleTemplate: string;
}

function scene(
  key: SceneKey,
  label: string,
  glyph: string,
  prompt: string,
  titleTemplate: string,
): CastScene {
  return { key, label, glyph, prompt, titleTemplate };
}

/**
 * Kept by name because castSceneFor falls back to it.
 */
const daily = scene('daily', '日常', '日', '今天想有个好开头', '今日 · 一个人的开始');

export const castScenes: readonly CastScene[] = [
  daily,
  scene('travel', '出游', '行', '想出门走走，换个方向', '在路上 · {place}'),
  scene('family', '亲子', '亲', '带孩子出门，想好好陪伴', '{place} · 与 {companion} 同行'),
  scene('work', '工作', '事', '拿不定主意，想理清头绪', '今日事 · 先落一子'),
  scene('chat', '沟通', '言', '准备发一条重要消息或见一个人', '开口之前 · 与 {companion}'),
  scene('study', '学习', '学', '想学点东西但难以专注', '今日课 · 一段专注'),
  scene('create', '创作', '作', '缺少灵感，想找点新意', '今日作 · 一个命题'),
  scene('review', '复盘', '省', '一天结束了，沉淀一点东西', '今日收 · 回看一眼'),
];

/** A scene of another version counts as an ordinary day. */
export function castSceneFor(key: string): CastScene {
  return castScenes.find((each) => each.key === key) ?? daily;
}

export function fillPlaceholders(
  text: string,
  { place, companion }: Pick<CastingRequest, 'place' | 'companion'>,
  { label }: CastScene,
): string {
  // Empty names count as missing too: without a place the travel title ends in 出游, the scene's
  // label.
  const words: Readonly<Record<string, string>> = {
    '{place}': place || label,
    '{companion}': companion || '同行的人',
    '{child}': companion || '孩子',
  };
  // A function as replacement keeps "$&" in a typed name literal, and the single pass leaves a
  // typed "{place}" unfilled. The pattern admits only the keys of words, so the lookup can't miss.
  return text.replace(/\{(?:place|companion|child)\}/g, (placeholder) => words[placeholder]!);
}
