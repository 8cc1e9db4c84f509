/*
 * Runs in a worker and parses a long pack, whose kind it finds by name.
 */
import { expose } from 'comlink';
import { longPacks } from './long-packs.ts';

const parsePack = (name: string, text: string, file: string) =>
  longPacks.find((kind) => kind.name === name)?.parse(text, file);

export type PackParser = typeof parsePack;

expose(parsePack);
