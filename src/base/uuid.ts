import { sha1 } from '@noble/hashes/legacy.js';
import { bytesToHex, concatBytes, hexToBytes } from '@noble/hashes/utils.js';
import { utf8Bytes } from './utf8-bytes.ts';

const namespace = hexToBytes('776338832cfa4d3d95f43d25b821547b');

/** The same name gives the same id on every device. */
export function uuidV5(name: string): string {
  return uuidText(sha1(concatBytes(namespace, utf8Bytes(name))).subarray(0, 16), 5);
}

/** A page without encryption has to put it together itself. */
export const randomUuidV4 = (): string =>
  crypto.randomUUID?.() ?? uuidText(crypto.getRandomValues(new Uint8Array(16)), 4);

/** Lower-case, as this app writes them. */
export function isUuidV4(text: string): boolean {
  return /^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/.test(text);
}

function uuidText(bytes: Uint8Array, version: number): string {
  const marked = Uint8Array.from(bytes);
  marked[6] = (marked[6]! & 0x0f) | (version << 4);
  marked[8] = (marked[8]! & 0x3f) | 0x80;
  return bytesToHex(marked).replace(/^(.{8})(.{4})(.{4})(.{4})(.{12})$/, '$1-$2-$3-$4-$5');
}
