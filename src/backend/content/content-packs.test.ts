/*
 * Runs the real question pack through `ContentPackService` with files in memory, a clock set by
 * hand and a queue of prepared host answers, so that restarts and requests can be counted. The
 * other tests hold what that rests on: the digests stated in the packaged files, the compact JSON
 * they are taken from and the order of versions. Packs are read from the assets folder, so editing
 * one without renewing its digest fails here.
 */
import { readFileSync } from 'node:fs';
import { describe, expect, it } from 'vitest';
import { msPerDay } from '#calendar/clock-reading.ts';
import type { HttpRequest } from '#platform/http.ts';
import { memoryFiles } from '#platform/memory-files.ts';
import { parseHexagramNotes } from '../packs/hexagram-notes.ts';
import { questionPack } from '../packs/question-library.ts';
import { compactJson } from './compact-json.ts';
import { compareVersions } from './compare-versions.ts';
import { ContentPackService } from './content-pack-service.ts';
import { packDigest } from './pack-digest.ts';

const packaged = (path: string): string =>
  readFileSync(new URL(`../../../assets/packs/${path}.json`, import.meta.url), 'utf8');

/**
 * The version must change before the digest is taken, because the digest covers it. The old digest
 * still in the text does no harm, as `packDigest` leaves that member out.
 */
const versioned = (version: string): string => {
  const text = packaged('questions/v1/zh-Hans').replace(
    /"contentVersion": "[^"]*"/,
    `"contentVersion": "${version}"`,
  );
  return text.replace(/"sha256": "[^"]*"/, `"sha256": "${packDigest(text)}"`);
};

describe('the packaged packs', () => {
  it.each(['actions/v2', 'questions/v1', 'notes/v1'])(
    '%s is as `npm run packs` left it',
    (path) => {
      const text = packaged(`${path}/zh-Hans`);
      expect(JSON.parse(text).sha256).toBe(packDigest(text));
    },
  );
});

describe('digests', () => {
  it('keep the order of members and the digits of numbers', () => {
    // `JSON.parse` would move the number-like keys "2" and "10" to the front and turn 1.0 into 1,
    // so the compact text can't be made from a parsed object. Only the outer `sha256` goes; the
    // one inside the list stays.
    const text = '{ "b" : 1.0, "sha256" : "x", "10": ["\\u4e2d", {"sha256": 2}], "2": null }';
    expect(compactJson(text, 'sha256')).toBe('{"b":1.0,"10":["中",{"sha256":2}],"2":null}');
    expect(compactJson('{"a":[],"sha256":"x"}', 'sha256')).toBe('{"a":[]}');
  });
});

// Numeric parts compare as numbers, so 10 beats 9 and 05 equals 5, while a missing part ranks
// below a 0.
it.each([
  ['1.10', '1.9', 1],
  ['1.2', '1.2.0', -1],
  ['2024-05', '2024-5', 0],
  ['1.b', '1.a', 1],
])('%s against %s', (first, second, order) => {
  expect(compareVersions(first, second)).toBe(order);
});

describe('a pack that is kept up to date', () => {
  const day = msPerDay;

  function host(
    answers: { status?: number; text?: string; etag?: string }[],
    address = 'https://content.example',
  ) {
    const asked: HttpRequest[] = [];
    const files = memoryFiles();
    const state = { nowMs: 40 * day, full: false };
    const parts = {
      address,
      clock: { now: () => state.nowMs },
      readPackaged: async (path: string) => packaged(path),
      files: {
        ...files,
        async write(path: string, bytes: Uint8Array<ArrayBuffer>) {
          // Only the pack's text is refused; its tag and the time of the check can still be
          // written.
          if (state.full && path.endsWith('.json')) throw new Error('full');
          await files.write(path, bytes);
        },
      },
      http: {
        async send(request: HttpRequest) {
          asked.push(request);
          // Answers are used up in order; once none is left, a request fails as it would without a
          // network.
          const answer = answers.shift();
          if (!answer) throw new TypeError('offline');
          return {
            status: answer.status ?? 200,
            header: () => answer.etag,
            body: new TextEncoder().encode(answer.text ?? ''),
          };
        },
      },
    };
    // A new service on the same files stands for a restart. `load` doesn't wait for the host when
    // the app brought a pack, so the second call joins the request still running.
    const start = async () => {
      const service = new ContentPackService(questionPack, parts);
      await service.load();
      await service.refreshIfDue();
      return service.current.value!.contentVersion;
    };
    return { asked, state, start };
  }

  const own = JSON.parse(packaged('questions/v1/zh-Hans')).contentVersion;

  it('takes a newer one, remembers it, and asks once a day', async () => {
    const { asked, state, start } = host([
      { text: versioned('9999'), etag: '"n"' },
      { status: 304 },
    ]);
    expect(await start()).toBe('9999');
    expect(await start()).toBe('9999');
    expect(asked).toHaveLength(1);
    // The last check was noted at 40 days. One day later the difference equals `msPerDay` and is
    // no longer below it, so the host is asked again.
    state.nowMs += day;
    expect(await start()).toBe('9999');
    expect(asked[1]?.headers).toEqual({ 'If-None-Match': '"n"' });
  });

  it.each([
    ['an older pack', { text: versioned('1.0'), etag: '"o"' }],
    ['a forged one', { text: versioned('9999').replace('今天', '明天') }],
    ['half of one', { text: versioned('9999').slice(0, 900) }],
    ['an error', { status: 500 }],
  ])('stays with its own after %s', async (_, answer) => {
    expect(await host([answer]).start()).toBe(own);
  });

  it('stays with its own without a network, and tries again at the next start', async () => {
    const { asked, start } = host([]);
    expect(await start()).toBe(own);
    await start();
    // A failed request notes no time of check, so the second start asks again although the clock
    // hasn't moved.
    expect(asked).toHaveLength(2);
  });

  it.each(['https://content.example', 'https://content.example/'])('asks %s', async (address) => {
    const { asked, start } = host([], address);
    await start();
    expect(asked[0]?.url).toMatch(/^https:\/\/content\.example\/\w/);
  });

  it('fetches again what the full storage could not keep', async () => {
    const newer = { text: versioned('9999'), etag: '"n"' };
    const { asked, state, start } = host([newer, newer]);
    state.full = true;
    expect(await start()).toBe('9999');
    state.full = false;
    // The time of the check was kept although the text wasn't, so it takes another day until the
    // next request. That one must carry no tag: a 304 would leave the packaged version in use.
    state.nowMs += day;
    expect(await start()).toBe('9999');
    expect(asked[1]?.headers).toEqual({});
  });

  it('asks nobody where there is no content host', async () => {
    const { asked, start } = host([{ text: versioned('9999') }], '');
    expect(await start()).toBe(own);
    expect(asked).toEqual([]);
  });
});

it('has a word for every line of every hexagram', () => {
  const notes = parseHexagramNotes(packaged('notes/v1/zh-Hans'))!;
  expect([...notes.lines.values()].filter((lines) => lines.length === 6)).toHaveLength(64);
});
