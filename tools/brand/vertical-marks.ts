import opentype from 'opentype.js';
import subsetFont from 'subset-font';

/** What stands otherwise in columns: marks, and the small letters of Japanese. */
const verticalMarks = [
  ...'，。、；：？！…‥—―～〜ー',
  ...'「」『』《》〈〉（）【】〔〕〖〗［］｛｝“”‘’',
  ...'ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ',
];

/** The one sign that the face only has under its twin. */
const twins: Readonly<Record<string, string>> = { '—': '―' };

/**
 * A face of a font's forms for columns alone, under the ordinary characters: a canvas can't ask for
 * such forms.
 */
export async function cutVerticalMarks(
  data: Buffer,
): Promise<{ readonly face: Buffer; readonly characters: readonly string[] }> {
  const font = opentype.parse(Uint8Array.from(data).buffer);
  const forms = new Map(
    font.substitution.getSingle('vert', 'hani').map(({ sub, by }) => [sub, by]),
  );
  const glyphs = verticalMarks.flatMap((character) => {
    const form = forms.get(font.charToGlyphIndex(twins[character] ?? character));
    if (form === undefined) return [];
    const { advanceWidth, path } = font.glyphs.get(form);
    const unicode = character.codePointAt(0)!;
    return [
      new opentype.Glyph({ name: `uni${unicode.toString(16)}`, unicode, advanceWidth, path }),
    ];
  });
  const { unitsPerEm, ascender, descender } = font;
  const nothing = new opentype.Glyph({
    name: '.notdef',
    advanceWidth: unitsPerEm,
    path: new opentype.Path(),
  });
  const cut = new opentype.Font({
    familyName: 'Tessavel Classics Vert',
    styleName: 'Regular',
    unitsPerEm,
    ascender,
    descender,
    glyphs: [nothing, ...glyphs],
  });
  const characters = glyphs.map(({ unicode }) => String.fromCodePoint(unicode!));
  const face = await subsetFont(Buffer.from(cut.toArrayBuffer()), characters.join(''), {
    targetFormat: 'woff2',
  });
  return { face, characters };
}
