/*
 * Renders a catalogue page that sets one sentence per language tag in seven text styles, to
 * compare faces and spacings. Each specimen becomes a section: its tag goes to the browser as
 * `lang` and picks the regional fallback, while its app language goes to the style functions. The
 * styles are worked out anew on each render from the colours of the current skin.
 */
import type { AppLanguage } from '#l10n/app-language.ts';
import type { CataloguePage } from '../catalogue-page.ts';
import { useSkin } from '../skin/use-skin.ts';
import { fontFallbackInRegion } from './font-fallback.ts';
import {
  appTextStyle,
  cssOf,
  displayTextStyle,
  emTextStyle,
  inkTextStyle,
  kaitiTextStyle,
  largeTitleStyle,
  serifTextStyle,
  type TextStyle,
} from './styles.ts';

/**
 * The tag may be finer than the app's language: `zh-Hant` and `zh-Hant-HK` share `zhHant`. It is
 * also the key of its section, so no two rows may have the same.
 */
type Specimen = readonly [tag: string, language: AppLanguage, text: string];

// biome-ignore format: a table reads by its columns
const specimens: readonly Specimen[] = [
  ['ar', 'ar', 'الريح فوق الأرض: انظر حولك، ثم امضِ في طريقك.'],
  ['de', 'de', 'Wind über der Erde: erst schauen, dann gehen.'],
  ['en', 'en', 'Wind over the earth: look first, then go on.'],
  ['es', 'es', 'Viento sobre la tierra: mira primero, después sigue.'],
  ['fr', 'fr', 'Vent sur la terre : regarde d’abord, puis avance.'],
  ['hi', 'hi', 'धरती पर हवा: पहले देखो, फिर आगे बढ़ो।'],
  ['id', 'id', 'Angin di atas bumi: lihat dulu, lalu melangkah.'],
  ['it', 'it', 'Vento sulla terra: prima guarda, poi va’ avanti.'],
  ['ja', 'ja', '風が地の上を行く。まず見て、それから進む。'],
  ['ko', 'ko', '땅 위로 바람이 분다. 먼저 보고, 그다음 나아간다.'],
  ['nl', 'nl', 'Wind over de aarde: kijk eerst, ga dan verder.'],
  ['pt-BR', 'ptBR', 'Vento sobre a terra: olhe primeiro, depois siga.'],
  ['pt', 'ptBR', 'Vento sobre a terra: olha primeiro, depois segue.'],
  ['ru', 'ru', 'Ветер над землёй: сначала посмотри, потом иди.'],
  ['th', 'th', 'ลมพัดเหนือแผ่นดิน มองให้ดีก่อน แล้วค่อยก้าวต่อ'],
  ['tr', 'tr', 'Toprağın üstünde rüzgâr: önce bak, sonra yürü.'],
  ['vi', 'vi', 'Gió trên mặt đất: nhìn trước, rồi hãy đi.'],
  ['zh-Hant', 'zhHant', '風行地上，先看清楚，再往前走。'],
  ['zh-Hant-HK', 'zhHant', '風行地上，先看清楚，再往前走。'],
  ['zh', 'zhHans', '风行地上，先看清楚，再往前走。'],
];

function TextStylesPage() {
  const { ink, accent, inkSecondary } = useSkin();
  // The keys become the labels of the paragraphs. The third part of a tag is taken as the region,
  // so `zh-Hant-HK` gives `HK`, while `pt-BR` has only two parts and gives `undefined`. Wide
  // spacings make the cuts visible: the 1.5 pixels of the serif style shrink to 0.34 for `en` at
  // size 17.
  const stylesIn = (tag: string, language: AppLanguage): Readonly<Record<string, TextStyle>> => ({
    appTextStyle: appTextStyle(ink, {
      language,
      size: 15,
      letterSpacing: 2,
      fallback: fontFallbackInRegion(language, tag.split('-')[2]),
    }),
    emTextStyle: emTextStyle(inkSecondary, { language, size: 13, em: 0.12 }),
    serifTextStyle: serifTextStyle(ink, { language, size: 17, letterSpacing: 1.5 }),
    inkTextStyle: inkTextStyle(17, { language, color: ink, em: 0.06 }),
    kaitiTextStyle: kaitiTextStyle(ink, 17),
    displayTextStyle: displayTextStyle(accent, { language, size: 18, letterSpacing: 2 }),
    largeTitleStyle: largeTitleStyle(ink, language),
  });
  // The margin follows the spread style so that it wins over whatever that sets. Hovering over a
  // paragraph shows which function made it.
  return (
    <main style={{ padding: 16 }}>
      {specimens.map(([tag, language, text]) => (
        <section key={tag} lang={tag} dir={tag === 'ar' ? 'rtl' : 'ltr'}>
          <h2 style={{ marginBlock: '28px 8px', color: 'var(--accent)', fontSize: 13 }}>{tag}</h2>
          {Object.entries(stylesIn(tag, language)).map(([name, style]) => (
            <p key={name} title={name} style={{ ...cssOf(style), marginBlock: 6 }}>
              {text}
            </p>
          ))}
        </section>
      ))}
    </main>
  );
}

export default {
  id: 'text-styles',
  title: 'Text styles',
  Component: TextStylesPage,
} satisfies CataloguePage;
