/*
 * Checks which lines supportLines puts together and in what order, and how contactOf chooses
 * between a phone and a page.
 */
import { expect, test } from 'vitest';
import type { SupportResource } from '#store/confidant/message-view.ts';
import { contactOf, supportLines } from './support-lines.ts';

const sent: SupportResource = {
  kind: 'helpline',
  name: 'Near',
  phone: '+1 (800) 273-8255',
  url: undefined,
  isAllDay: false,
};

/**
 * Shows a line by its phone, or by its kind where it has none, as with the directory.
 */
const phones = (...lines: Parameters<typeof supportLines>) =>
  supportLines(...lines).map(({ kind, phone }) => phone ?? kind);

test('there is always someone to call: who was sent, else those of the country, and the directory', () => {
  expect(phones({ resources: [sent] }, 'US')).toEqual([sent.phone, 'directory']);
  expect(phones({ resources: [] }, 'US')).toEqual(['988', '911', 'directory']);
  expect(phones(undefined, 'TW')).toEqual(['1925', '1995', '119', 'directory']);
  expect(phones(undefined, 'DE')).toEqual(['directory']);
  // PR has no lines of its own and takes those of US.
  expect(phones(undefined, 'PR')).toEqual(['988', '911', 'directory']);
  // Without a digit a phone can't be called, so this line alone wouldn't keep the country's lines
  // out.
  const page = { ...sent, phone: 'call us', url: 'https://help.test' };
  const directory = { ...page, kind: 'directory', phone: undefined } as const;
  // A directory that was sent isn't added a second time.
  expect(phones({ resources: [directory] }, 'US')).toEqual(['988', '911', 'directory']);
  expect(phones({ resources: [page, sent] }, 'US')).toEqual(['call us', sent.phone, 'directory']);
  expect(supportLines({ resources: [page, directory] }, 'DE')).toEqual([page, directory]);
});

// A plus without digits counts as no phone. Only an https page gets a link, and an address without
// a host is shown as it was sent.
test.each([
  [sent.phone, 'https://help.test/a', 'tel:+18002738255', sent.phone],
  ['ask your doctor', 'https://help.test/a', 'https://help.test/a', 'help.test'],
  ['+', 'https://help.test', 'https://help.test/', 'help.test'],
  [undefined, 'http://help.test/', undefined, 'help.test'],
  [undefined, 'javascript:alert(1)', undefined, 'javascript:alert(1)'],
])('a line with phone %s and page %s', (phone, url, link, shown) => {
  expect(contactOf({ ...sent, phone, url })).toMatchObject({ link, shown });
});
