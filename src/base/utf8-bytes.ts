/**
 * Encodes text through one shared encoder; a lone surrogate becomes U+FFFD.
 */
const encoder = new TextEncoder();

export const utf8Bytes = (text: string): Uint8Array<ArrayBuffer> => encoder.encode(text);
