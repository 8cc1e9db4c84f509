/*
 * Makes SHA-256 digests of texts, bytes and JSON values; values go through their canonical text,
 * so member order doesn't change the digest.
 */
import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex } from '@noble/hashes/utils.js';
import { canonicalJson } from './canonical-json.ts';
import { utf8Bytes } from './utf8-bytes.ts';

/** 64 lower-case hex digits. */
export function sha256Hex(content: string | Uint8Array): string {
  return bytesToHex(sha256(typeof content === 'string' ? utf8Bytes(content) : content));
}

export function canonicalJsonSha256(value: unknown): string {
  return sha256Hex(canonicalJson(value));
}
