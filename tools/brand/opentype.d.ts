/** As much of the package as is used here; it comes without types. */
declare module 'opentype.js' {
  interface Path {
    readonly commands: readonly object[];
  }

  interface Glyph {
    readonly unicode: number | undefined;
    readonly advanceWidth: number;
    readonly path: Path;
  }

  interface Font {
    readonly unitsPerEm: number;
    readonly ascender: number;
    readonly descender: number;
    readonly glyphs: { get(index: number): Glyph };
    /** The replacements of one glyph by another that a feature makes, by their numbers. */
    readonly substitution: {
      getSingle(feature: string, script: string): { sub: number; by: number }[];
    };
    charToGlyphIndex(character: string): number;
    toArrayBuffer(): ArrayBuffer;
  }

  const opentype: {
    readonly Path: new () => Path;
    readonly Glyph: new (options: Partial<Glyph> & { name: string }) => Glyph;
    readonly Font: new (
      options: Pick<Font, 'unitsPerEm' | 'ascender' | 'descender'> & {
        familyName: string;
        styleName: string;
        glyphs: readonly Glyph[];
      },
    ) => Font;
    parse(data: ArrayBuffer): Font;
  };
  export default opentype;
}
