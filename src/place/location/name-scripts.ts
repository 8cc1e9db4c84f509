/** The scripts of the cities' further names; each has a file, read when somebody first types it. */
const scripts = {
  latin: /\p{Script=Latin}/u,
  cyrillic: /\p{Script=Cyrillic}/u,
  hangul: /\p{Script=Hangul}/u,
  arabic: /\p{Script=Arabic}/u,
  devanagari: /\p{Script=Devanagari}/u,
  thai: /\p{Script=Thai}/u,
  han: /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}]/u,
};

export type NameScript = keyof typeof scripts;

export const nameScripts = Object.keys(scripts) as readonly NameScript[];

export const scriptsIn = (text: string): readonly NameScript[] =>
  nameScripts.filter((script) => scripts[script].test(text));
