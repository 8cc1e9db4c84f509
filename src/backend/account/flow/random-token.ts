import { sha256 } from '@noble/hashes/sha2.js';
import { utf8Bytes } from '#base/utf8-bytes.ts';

const urlSafeBase64 = (bytes: Uint8Array): string =>
  btoa(String.fromCharCode(...bytes))
    .replaceAll('+', '-')
    .replaceAll('/', '_')
    .replace(/=+$/, '');

/** 43 characters that nobody can guess. */
export const randomUrlSafeToken = (): string =>
  urlSafeBase64(crypto.getRandomValues(new Uint8Array(32)));

/** What is shown of a key before the key itself. */
export const keyChallenge = (key: string): string => urlSafeBase64(sha256(utf8Bytes(key)));
