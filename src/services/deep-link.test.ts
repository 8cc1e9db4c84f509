/*
 * Runs a table of addresses through parseDeepLink, with one web origin, and compares each whole
 * result. It tells three outcomes apart: a link with its fields, the home link for an address that
 * is ours but makes no sense, and undefined for one that isn't ours.
 */
import { expect, test } from 'vitest';
import { parseDeepLink } from './deep-link.ts';

const home = { kind: 'dial' };

// Many rows sit on an edge: term 24 passes and 25 leads home, and 1900-01-30 is one day before the
// first date allowed. "constructor" must find no grammar, although plain objects inherit a member
// of that name. An "m" without "ask=1" is dropped, while the sign still opens.
test.each([
  ['tessavel:', home],
  ['TESSAVEL://DIAL', home],
  ['tessavel://dial?Method=%20Coins', { kind: 'dial', method: 'coins' }],
  ['tessavel://dial/more?method=coins', home],
  ['tessavel://dial?method=cards', home],
  ['tessavel://study', { kind: 'study' }],
  ['tessavel://study?ring=terms', { kind: 'study', ring: 'terms' }],
  ['tessavel://study?ring=moon', home],
  ['tessavel://atlas/term/05', { kind: 'solarTerm', number: 5 }],
  ['tessavel://atlas/term/24?section=daily', { kind: 'solarTerm', number: 24, anchor: 'daily' }],
  ['tessavel://atlas/term/24?section=yearly', home],
  ['tessavel://atlas/term/25', home],
  ['tessavel://atlas/term/05x', home],
  ['tessavel://atlas/term', home],
  ['tessavel://atlas/hexagram/64', { kind: 'hexagram', number: 64 }],
  ['tessavel://atlas/hexagram/65', home],
  ['tessavel://challenge/term/3', { kind: 'challenge', number: 3 }],
  ['tessavel://day', { kind: 'day' }],
  ['tessavel://day/2100-12-31', { kind: 'day', date: { year: 2100, month: 12, day: 31 } }],
  ['tessavel://day/1900-01-30', home],
  ['tessavel://day/2024-02-30', home],
  ['tessavel://birth', { kind: 'birth' }],
  ['tessavel://inbox/3', home],
  ['tessavel://classic/Shiji.1', { kind: 'classic', anchor: 'shiji.1' }],
  ['tessavel://classic/shiji..1', home],
  ['tessavel://Sign//AbC-1?ask=1&m=Q:7', { kind: 'sign', sign: 'AbC-1', ask: true, m: 'Q:7' }],
  ['tessavel://sign/AbC-1?m=q:7', { kind: 'sign', sign: 'AbC-1', ask: false }],
  ['tessavel://sign/a%20b', home],
  ['tessavel://constructor', home],
  ['tessavel://atlas/term/5?section=%', home],
  [
    'https://tessavel.example/atlas/term/5?section=daily',
    { kind: 'solarTerm', number: 5, anchor: 'daily' },
  ],
  ['https://tessavel.example/%E0%A4%A', home],
  ['https://tessavel.example/', home],
  ['https://elsewhere.example/atlas/term/5', undefined],
  ['mailto:dial', undefined],
  ['dial', undefined],
])('%s', (address, link) => {
  expect(parseDeepLink(address, 'https://tessavel.example')).toEqual(link);
});
