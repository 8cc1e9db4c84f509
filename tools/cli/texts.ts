import { catalogue } from '../../src/l10n/build/catalogue.ts';

const words = process.argv.slice(2).map((word) => word.toLowerCase());

for (const [key, { args, en, zh }] of Object.entries(catalogue)) {
  const texts = [en, zh].map((text) => text.toLowerCase());
  if (!texts.some((text) => words.every((word) => text.includes(word)))) continue;
  const named = Object.entries(args ?? {}).map(([name, type]) => `${name}: ${type}`);
  console.log(`${key}${named.length === 0 ? '' : ` (${named.join(', ')})`}`);
  console.log(`  ${JSON.stringify(en)}  ${JSON.stringify(zh)}`);
}
