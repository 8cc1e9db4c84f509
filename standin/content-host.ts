import { createHash } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { packDigest } from '../src/backend/content/pack-digest.ts';
import type { StandInService } from './service.ts';

const assets = join(import.meta.dirname, '../assets');
const packs = new Set(['/actions/v2', '/questions/v1', '/notes/v1']);

const versioned = (text: string, version: string): string => {
  const changed = text.replace(/"contentVersion": "[^"]*"/, `"contentVersion": "${version}"`);
  return changed.replace(/"sha256": "[^"]*"/, `"sha256": "${packDigest(changed)}"`);
};

type Answer = (text: string) => string | undefined;

/** What the host has to offer; `?pack=newer` on `/standin/content` chooses. */
const offers: Readonly<Record<string, Answer>> = {
  same: (text) => text,
  newer: (text) => versioned(text.replaceAll('。"', '。（新）"'), '9999.1'),
  older: (text) => versioned(text, '1.0'),
  forged: (text) => text.replace('"sha256": "', '"sha256": "0').replace(/(\w{63})\w"/, '$1"'),
  cut: (text) => text.slice(0, text.length / 2),
  silent: () => undefined,
};

let offer = 'same';

/** The host of the content packs, which can also misbehave. */
export const contentHost: StandInService = {
  path: '/standin/content',
  answer(url, request, response) {
    const chosen = url.searchParams.get('pack');
    if (chosen !== null && chosen in offers) offer = chosen;
    const path = url.pathname.replace(/\/zh-Hans\.json$/, '');
    if (!packs.has(path)) {
      response.writeHead(url.pathname === '/' || url.pathname === '' ? 200 : 404).end(offer);
      return;
    }
    const text = offers[offer]!(readFileSync(join(assets, path, 'zh-Hans.json'), 'utf8'));
    if (text === undefined) return;
    const etag = `"${createHash('sha256').update(text).digest('hex').slice(0, 16)}"`;
    const known = request.headers['if-none-match'] === etag;
    response.writeHead(known ? 304 : 200, { 'content-type': 'application/json', etag });
    response.end(known ? undefined : text);
  },
};
