import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { onDemandFor } from '../../../src/base/on-demand.ts';

/** A paragraph of an old text, in Traditional characters. */
export interface OldParagraph {
  /** Within its chapter: "yao.1", "wenyan.3". */
  readonly id: string;
  /** As it stands before the words: 初九, 象曰. */
  readonly label?: string;
  /** In pieces where the desk shows one a day. */
  readonly pieces: readonly string[];
}

export interface OldChapter {
  readonly id: string;
  readonly title: string;
  /** A few of its own words. */
  readonly lead?: string;
  readonly sections: readonly {
    readonly id: string;
    readonly paragraphs: readonly OldParagraph[];
  }[];
}

export const textOf = ({ pieces }: OldParagraph): string => pieces.join('');

type Place = readonly [section: string, id: string];

/** Gives each paragraph of a hexagram its place, by what stands before its words. */
function placesInHexagram() {
  const counts = { xiang: 0, wenyan: 0 };
  let line = 0;
  let section = 'gua';
  return (label: string | undefined): Place => {
    if (label === '彖曰') section = 'tuan';
    else if (label === '文言曰') section = 'wenyan';
    else if (label === '象曰') {
      if (section === 'yao' && counts.xiang > 0) return ['yao', `yao.${line}.xiang`];
      section = 'xiang';
    } else if (label !== undefined) {
      section = 'yao';
      line += 1;
      return ['yao', `yao.${line}`];
    }
    if (section !== 'xiang' && section !== 'wenyan') return [section, section];
    counts[section] += 1;
    return [section, `${section}.${counts[section]}`];
  };
}

function placesInOrder() {
  let count = 0;
  return (): Place => {
    count += 1;
    return ['text', String(count)];
  };
}

const labels = /^(彖曰|象曰|文言曰|[初上用][九六]|[九六][二三四五])：/;

function readChapter(source: string): OldChapter {
  const [head = '', ...lines] = source.trim().split('\n');
  const [name = '', title = ''] = head.split(' ');
  const isHexagram = /^\d+$/.test(name);
  const placeOf = isHexagram ? placesInHexagram() : placesInOrder();
  const lead = lines[0]?.startsWith('lead: ') ? lines.shift()!.slice('lead: '.length) : undefined;
  const sections = new Map<string, OldParagraph[]>();
  for (const line of lines) {
    const label = isHexagram ? labels.exec(line)?.[1] : undefined;
    const words = label === undefined ? line : line.slice(label.length + 1);
    const [section, id] = placeOf(label);
    const paragraph = { id, ...(label && { label }), pieces: words.split('|') };
    sections.set(section, [...(sections.get(section) ?? []), paragraph]);
  }
  return {
    id: isHexagram ? `hex-${name}` : name,
    title,
    ...(lead && { lead }),
    sections: [...sections].map(([id, paragraphs]) => ({ id, paragraphs })),
  };
}

/** The chapters of a book, from the text file of its name beside this one. */
export const readOldBook = onDemandFor((book: string): readonly OldChapter[] =>
  readFileSync(join(import.meta.dirname, `${book}.txt`), 'utf8')
    .split(/^# /m)
    .slice(1)
    .map(readChapter),
);
