import { wrap } from 'comlink';
import { breakOf } from '#platform/with-worker.ts';
import type { ContentPack, PackKind } from '../content/content-pack-service.ts';
import { longPacks } from './long-packs.ts';
import type { PackParser } from './packs.worker.ts';

let worker: Worker | undefined;
let underWay = 0;
/** One pack comes soon after the other. */
const restMs = 5000;

/** Lets the worker's code come beside the first text that it is to parse. */
export function prepareParser(): Worker {
  worker ??= new Worker(new URL('./packs.worker.ts', import.meta.url), { type: 'module' });
  return worker;
}

function endIdle(): void {
  if (underWay > 0) return;
  worker?.terminate();
  worker = undefined;
}

/** Parses a long pack beside the page, which would stand still for it. */
export async function parseBeside<Pack extends ContentPack>(
  kind: PackKind<Pack>,
  text: string,
  file: string,
): Promise<Pack | 'tooNew' | undefined> {
  if (!longPacks.some(({ name }) => name === kind.name)) return kind.parse(text, file);
  const current = prepareParser();
  underWay += 1;
  try {
    const parse = wrap<PackParser>(current);
    return (await Promise.race([parse(kind.name, text, file), breakOf(current)])) as
      | Pack
      | 'tooNew'
      | undefined;
  } catch {
    return kind.parse(text, file);
  } finally {
    underWay -= 1;
    setTimeout(endIdle, restMs);
  }
}
