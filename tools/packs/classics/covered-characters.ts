import { readFileSync } from 'node:fs';
import { join } from 'node:path';

const project = join(import.meta.dirname, '../../..');

/** The app's own Chinese face, and what was cut for the old books besides. */
export const chineseFace = 'node_modules/lxgw-wenkai-webfont/lxgwwenkai-regular.css';
export const classicsFace = 'src/ui/text/classics-font.css';

/** The characters that the faces of a style sheet have, by the ranges it gives for them. */
export function coveredBy(styleSheet: string): (character: string) => boolean {
  const css = readFileSync(join(project, styleSheet), 'utf8');
  const ranges = [...css.matchAll(/U\+([\da-f]+)(?:-([\da-f]+))?/gi)].map(([, first, last]) => [
    Number.parseInt(first!, 16),
    Number.parseInt(last ?? first!, 16),
  ]);
  return (character) => {
    const code = character.codePointAt(0)!;
    return ranges.some(([first, last]) => code >= first! && code <= last!);
  };
}
