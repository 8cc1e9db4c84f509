import { from } from 'opencc-js/preset/cn2t';
import { textsByPath } from '../../src/l10n/build/text-folders.ts';
import { traditionalOf } from '../../src/l10n/build/traditional.ts';
import { textKinds } from './text-kinds.ts';

/** Characters for which the converter's own dictionary knows more than one form. */
function charactersWithChoice(): ReadonlySet<string> {
  const forms = new Map<string, Set<string>>();
  for (const entry of from.cn!.flat().join('|').split('|')) {
    const [simplified = [], traditional = []] = entry.split(' ').map((part) => [...part]);
    for (const [place, character] of simplified.entries()) {
      const known = forms.get(character) ?? new Set();
      forms.set(character, known.add(traditional[place] ?? character));
    }
  }
  return new Set([...forms].filter(([, { size }]) => size > 1).map(([character]) => character));
}

/**
 * Every place where the converter had to choose between two characters, under the one it took, with
 * what stands around it: to be read by eye, the rarer form first.
 */
export function traditionalChoices(kindName: string | undefined): string {
  const choices = charactersWithChoice();
  const places = new Map<string, Map<string, Set<string>>>();
  const kinds = textKinds.filter(({ name }) => kindName === undefined || name.startsWith(kindName));
  const texts = kinds.flatMap(({ chinese }) => [...textsByPath(chinese).values()].flat());
  for (const text of texts) {
    const converted = [...traditionalOf(text)];
    for (const [index, character] of [...text].entries()) {
      if (!choices.has(character)) continue;
      const forms = places.get(character) ?? new Map<string, Set<string>>();
      const around = converted
        .slice(Math.max(0, index - 2), index + 3)
        .join('')
        .trim();
      const taken = converted[index]!;
      places.set(character, forms.set(taken, (forms.get(taken) ?? new Set()).add(around)));
    }
  }
  return [...places]
    .flatMap(([character, forms]) =>
      [...forms]
        .toSorted(([, a], [, b]) => a.size - b.size)
        .map(([taken, around]) => `${character} ${taken}  ${[...around].join('  ')}`),
    )
    .join('\n');
}
