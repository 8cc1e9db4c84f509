/*
 * Measures creating a text, filling in counts and converting names, each against a stated aim.
 */
import type { Benchmark } from '../../tools/run/bench-types.ts';
import { localeFileOf } from './build/catalogue.ts';
import { textInNode } from './build/text-in-node.ts';
import { convertHanScript } from './names/han-script.ts';
import { createText } from './text.ts';

const file = localeFileOf('ar');
const text = textInNode('ar');
/**
 * Only eight different names among the 64, all short enough to be remembered by the converter, so
 * most calls are lookups.
 */
const names = Array.from(
  { length: 64 },
  (_, index) => `复之临${'一二三四五六七八'.charAt(index % 8)}`,
);

export default [
  {
    name: 'A language ready for its first text',
    aim: '1 ms',
    // A new text each time, so nothing parsed earlier is reused.
    run: () => void createText('ar', file)('cancelAction'),
  },
  {
    name: '1,000 texts with a count',
    aim: '2 ms',
    run: () => {
      for (let count = 0; count < 1000; count++) text('meCardsCast', { count });
    },
  },
  {
    name: 'The names of a page of painters in Traditional characters',
    aim: '0.1 ms',
    run: () => {
      for (const name of names) convertHanScript('zhHant', name);
    },
  },
] satisfies readonly Benchmark[];
