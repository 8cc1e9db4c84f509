/*
 * Checks which web address `legalWebAddress` gives for a document in each zone, with the maker's
 * sites passed in so that nothing hangs on the build's `__MAKER__`.
 */
import { expect, test } from 'vitest';
import { ValueNotifier } from '#base/notifier.ts';
import { legalWebAddress } from './legal-documents.ts';

/**
 * One address ends in a slash and the other doesn't; `pageOf` has to give a single slash either
 * way.
 */
const sites = { site: 'https://example.com/', chinaSite: 'https://cn.example.com' };
const at = (zone: 'cn' | 'global', info = {}) => ({ zone, legalInfo: new ValueNotifier(info) });

test.each([
  ['global', 'terms', {}, 'https://example.com/terms/'],
  ['global', 'tokushoho', {}, 'https://example.com/ja/tokushoho/'],
  ['cn', 'privacy', {}, 'https://cn.example.com/legal/privacy/'],
  ['cn', 'privacy', { privacyUrl: 'https://told.example.com' }, 'https://told.example.com'],
  [
    'cn',
    'terms',
    { privacyUrl: 'https://told.example.com' },
    'https://cn.example.com/legal/terms/',
  ],
  ['cn', 'tokushoho', {}, 'https://example.com/ja/tokushoho/'],
] as const)('in the zone %s the %s stand at their address', (zone, kind, info, address) => {
  expect(legalWebAddress(kind, at(zone, info), sites)).toBe(address);
  // Without sites or a told address there is nothing to open.
  expect(legalWebAddress(kind, at(zone), {})).toBeUndefined();
});
