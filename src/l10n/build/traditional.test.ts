/*
 * Pins down the three converters with phrases in which the right character or word depends on its
 * neighbours. Prose changes its characters alone, messages take other words too, and Hong Kong
 * starts from text that is already Traditional.
 */
import { expect, test } from 'vitest';
import { hongKongOf, traditionalMessageOf, traditionalOf } from './traditional.ts';

test.each([
  ['运行、循环、对象', '運行、循環、對象'],
  ['水面映着天，别只看一次。', '水面映著天，別只看一次。'],
  ['两只手，只用一只', '兩隻手，只用一隻'],
  ['他说“松开”', '他說「鬆開」'],
  ['钟一响，献上新谷；台风过后干活。', '鐘一響，獻上新穀；颱風過後幹活。'],
  ['水克火，松柏不只是树，凶险', '水剋火，松柏不只是樹，凶險'],
])('prose keeps its words: %s', (simplified, traditional) => {
  expect(traditionalOf(simplified)).toBe(traditional);
});

// 连接 alone turns into 連結, but 未连接 is an entry of its own and is taken in one piece, so networks
// keep 連接.
test.each([
  ['连接', '連結'],
  ['网络未连接', '網路未連接'],
  ['合并记录', '合併紀錄'],
  ['按钟表时', '按鐘錶時'],
  ['已绑定', '已綁定'],
  ['通过 Google 登录', '透過 Google 登入'],
  ['这台设备', '這台裝置'],
  ['添加到主屏幕', '新增到主畫面'],
])('messages have the words of Taiwan: %s', (simplified, traditional) => {
  expect(traditionalMessageOf(simplified)).toBe(traditional);
});

test('and of Hong Kong', () => {
  // 資訊圖 is tried before the shorter 資訊 and maps to itself, which shields it from becoming 資料圖.
  expect(hongKongOf('出生資訊圖、裝置資訊')).toBe('出生資訊圖、裝置資料');
});
