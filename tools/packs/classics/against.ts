/*
 * Compares the old texts kept here with received copies in a folder and returns a report to read.
 * Chapter by chapter, classicsAgainst strips both sides of punctuation, applies the known
 * corrections to the received side alone, then brings both to the same character forms. What
 * differences still finds is listed as unexplained, after the corrections that were used.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { readOldBook, textOf } from './old-text.ts';
import { simplifiedOf } from './simplified.ts';

/** Where the received texts lie, by book. */
const folders: Readonly<Record<string, string>> = {
  zhouyi: 'zhouyi',
  liji: 'yueling',
  lunheng: 'lunheng',
  sanming: 'sanming',
};

/** Old forms of characters, each with the one that is written today. */
const todaysForms = new Map(
  [
    '脩修 無无 勑敕 衹祗 蔾藜 厤曆 鴈雁 揔總 暭皞 産產 爲為 鑪爐 竈灶 隂陰 絶絕 揺搖 虵蛇 懐懷 輙輒 胷胸',
    '䑕鼠 効效 兎兔 囓齧 㑹會 凢凡 䈥筋 郷鄉 横橫 劔劍 㦸戟 鬪鬥 竪豎 彊強 徧遍 騐驗 温溫 㫖旨 敺驅 賫齎',
    '衆眾 㧞拔 熖焰 飮飲 㓨刺 脣唇 内內 徴徵 僣僭 恒恆 徃往 貎貌 强強 却卻 况況 喩喻 羣群 鑛礦 鋭銳 劒劍',
    '尅剋 衞衛 旣既 戸戶',
  ]
    .join(' ')
    .split(' ')
    .map(([old = '', today = '']) => [old, today]),
);

/** Where ours differs from what was received, and why. */
const known: readonly (readonly [theirs: string, ours: string, why: string])[] = [
  ['行在中', '衍在中', 'the common text'],
  ['意无喪', '億无喪', 'the common text'],
  ['中以行直', '中以行正', 'the common text'],
  ['乾元亨者', '乾元者', 'the common text'],
  ['苞蒙', '包蒙', 'the common text'],
  ['苞荒', '包荒', 'the common text'],
  ['苞承', '包承', 'the common text'],
  ['苞羞', '包羞', 'the common text'],
  ['生焉變通配', '生焉廣大配天地變通配', 'the common text'],
  ['八封', '八卦', 'a slip'],
  ['其禮蓐收', '其神蓐收', 'a slip'],
  ['戍土', '戌土', 'a slip'],
  ['天物之相勝', '夫物之相勝', 'a slip'],
  ['五藏', '五臟', 'the word meant'],
  ['西为日', '酉为日', 'misread'],
  ['戊午巳未', '戊午己未', 'misread'],
  ['立池', '立地', 'misread'],
  ['投干归', '投乾归', 'misread'],
  ['钗钏干巽', '钗钏乾巽', 'misread'],
  ['巽干殊', '巽乾殊', 'misread'],
  ['彰露物己成', '彰露物已成', 'misread'],
  ['之地气巳', '之地气已', 'misread'],
  ['形体巳残', '形体已残', 'misread'],
  ['成量物巳', '成量物已', 'misread'],
  ['为声而巳', '为声而已', 'misread'],
  ['通济高\u{EAA7}', '通济高□', 'a character that can’t be read'],
  ['\u{101CB4}', '□', 'a character that can’t be read'],
];

/**
 * Private-use characters have to survive this, since two of the known corrections look for them,
 * and □ is named because it isn't a Han character.
 */
const onlyCharacters = (text: string): string => text.replace(/[^\p{Script=Han}\p{Co}□]/gu, '');

/** The differences of two texts, each with a little of what stands around it. */
function differences(theirs: string, ours: string): string[] {
  const [a, b] = [[...theirs], [...ours]];
  const found: string[] = [];
  // Four equal characters in a row count as meeting again, so a chance match of one doesn't. Past
  // both ends undefined equals undefined, which lets the ends meet too.
  const alike = (i: number, j: number) => [0, 1, 2, 3].every((next) => a[i + next] === b[j + next]);
  let [i, j] = [0, 0];
  while (i < a.length || j < b.length) {
    if (a[i] === b[j]) {
      i += 1;
      j += 1;
      continue;
    }
    let [skipped, ahead] = [0, 0];
    // Tries the fewest dropped characters first, counted over both sides. For ABCDEF against
    // AXCDEF it stops at B: a sum of 1 fits nowhere, then 2, as one on each side, lines up CDEF
    // and reports B there, X here. The label leaves both loops with skipped and ahead as they
    // stand.
    search: for (let sum = 1; sum < a.length + b.length; sum += 1) {
      for (skipped = 0; skipped <= sum; skipped += 1) {
        ahead = sum - skipped;
        if (alike(i + skipped, j + ahead)) break search;
      }
    }
    const around = a.slice(Math.max(0, i - 3), i).join('');
    found.push(
      `${around}… there “${a.slice(i, i + skipped).join('')}”, here “${b.slice(j, j + ahead).join('')}”`,
    );
    i += skipped;
    j += ahead;
  }
  return found;
}

/** Every character that differs from the received texts, is missing or left over. */
export function classicsAgainst(folder: string): string {
  const reasons = new Map<string, number>();
  // Called at most once per correction and chapter, so the number means chapters, not occurrences.
  const count = (why: string) => reasons.set(why, (reasons.get(why) ?? 0) + 1);
  const lines = Object.entries(folders).flatMap(([book, place]) =>
    readOldBook(book).flatMap(({ id, sections }) => {
      const ours = sections.flatMap(({ paragraphs }) =>
        paragraphs.map((paragraph) => (paragraph.label ?? '') + textOf(paragraph)),
      );
      // What stands before the hexagram's name is the end of a heading.
      let theirs = onlyCharacters(
        readFileSync(join(folder, place, `${id}.txt`), 'utf8').replace(/^.*[䷀-䷿].下.上/u, ''),
      );
      // Runs before old forms are replaced, so the first column must hold the characters just as
      // received, without punctuation. Each pair sees what earlier pairs have changed.
      for (const [received, written, why] of known) {
        if (!theirs.includes(received)) continue;
        theirs = theirs.replaceAll(received, written);
        count(`${received} → ${written}: ${why}`);
      }
      const inOneForm = (text: string) => {
        const today = [...text]
          .map((character) => todaysForms.get(character) ?? character)
          .join('');
        // Simplifying both sides lets this book match whichever script its received text is in.
        return book === 'sanming' ? simplifiedOf(today) : today;
      };
      return differences(inOneForm(theirs), inOneForm(onlyCharacters(ours.join('')))).map(
        (difference) => `${book}/${id}: ${difference}`,
      );
    }),
  );
  // The reasons are gathered while the lines are made, so they are complete only from here on.
  return [
    'Known and meant, besides old forms of characters:',
    ...[...reasons].map(
      ([why, places]) => `  ${why}${places > 1 ? `, in ${places} chapters` : ''}`,
    ),
    lines.length === 0 ? 'No other difference.' : 'Without a reason:',
    ...lines.map((line) => `  ${line}`),
  ].join('\n');
}
