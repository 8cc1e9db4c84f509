import { expect, test } from 'vitest';
import { textInNode } from './build/text-in-node.ts';

test('answers', () => {
  expect(textInNode('en')('cancelAction')).toBe('Cancel');
  expect(textInNode('en')('askDaysAgo', { count: 1 })).toBe('1 day ago');
  expect(textInNode('ru')('askDaysAgo', { count: 21 })).toBe('21 days ago');
});
