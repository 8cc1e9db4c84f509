import { createHash } from 'node:crypto';
import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { packDigest } from '../src/backend/content/pack-digest.ts';
import type { StandInService } from './service.ts';

const packs = join(import.meta.dirname, '../assets/packs');

/** Any pack that the app has among its files: "/atlas/v1/en.json". */
const packPath = /^\/[a-z]+\/v\d+(\/\w[\w.-]*)+\.json$/;

const digested = (text: string): string =>
  text.replace(/("sha256":\s*")[^"]*/, `$1${packDigest(text)}`);

const versioned = (text: string, version: string): string =>
  digested(text.replace(/("contentVersion":\s*")[^"]*/g, `$1${version}`));

/** Sentences that tell at a glance which pack they are from. */
const marked = (text: string): string =>
  text.replaceAll('。"', '。（新）"').replaceAll('."', '. (new)"');

const ofNextSchema = (text: string): string =>
  text.replace(/("schemaVersion":\s*)(\d+)/, (_, name, version) => name + (Number(version) + 1));

type Answer = (text: string) => string | undefined;

/** What the host has to offer; `?pack=newer` on `/standin/content` chooses. */
const offers: Readonly<Record<string, Answer>> = {
  same: (text) => text,
  newer: (text) => versioned(marked(text), '9999.1'),
  older: (text) => versioned(text, '1.0'),
  /** Of a format that only a newer app can read. */
  tooNew: (text) => versioned(ofNextSchema(marked(text)), '9999.2'),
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
    const isPack = packPath.test(url.pathname) && existsSync(join(packs, url.pathname));
    if (!isPack) {
      response.writeHead(url.pathname === '/' || url.pathname === '' ? 200 : 404).end(offer);
      return;
    }
    const text = offers[offer]!(readFileSync(join(packs, url.pathname), 'utf8'));
    if (text === undefined) return;
    const etag = `"${createHash('sha256').update(text).digest('hex').slice(0, 16)}"`;
    const known = request.headers['if-none-match'] === etag;
    response.writeHead(known ? 304 : 200, { 'content-type': 'application/json', etag });
    response.end(known ? undefined : text);
  },
};
