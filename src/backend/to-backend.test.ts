/*
 * Checks that address and path meet in exactly one slash, and that a path within the backend's
 * address is kept.
 */
import { expect, test } from 'vitest';
import { toBackend } from './to-backend.ts';

test.each([
  ['https://api.example', '/api/v2/me', 'https://api.example/api/v2/me'],
  ['https://example.com/tessavel/', '/api/v2/me', 'https://example.com/tessavel/api/v2/me'],
])('a backend at %s is asked for %s', (backend, path, url) => {
  expect(toBackend(backend, { path, timeoutMs: 1 }).url).toBe(url);
});
