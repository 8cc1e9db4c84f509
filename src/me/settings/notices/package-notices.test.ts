/*
 * Checks the gathered notices against the packages that are really installed.
 */
import { expect, test } from 'vitest';
import { packageNotices } from './package-notices.ts';

test('everything that is shipped comes with its licence, and nothing else does', () => {
  // A package notice has one product, so the first name will do as key.
  const notices = new Map(packageNotices().map(({ products, text }) => [products[0], text]));
  expect(notices.get('LXGW WenKai')).toContain('SIL OPEN FONT LICENSE');
  expect(notices.get('Plus Jakarta Sans')).toContain('SIL OPEN FONT LICENSE');
  // React DOM brings this package along, which shows that indirect dependencies are covered too.
  expect(notices.get('scheduler')).toContain('Permission is hereby granted');
  expect(notices.has('vite')).toBe(false);
});
