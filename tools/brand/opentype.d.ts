/** As much of the package as is used here; it comes without types. */
declare module 'opentype.js' {
  /** A step of an outline, with its points of control beside the one that it leads to. */
  export type Command =
    | { readonly type: 'M' | 'L' | 'Q' | 'C'; readonly x: number; readonly y: number }
    | { readonly type: 'Z' };

  export interface Path {
    readonly commands: readonly Command[];
    extend(commands: readonly Command[]): void;
  }

  export interface Glyph {
    readonly unicode: number | undefined;
    readonly advanceWidth: number;
    readonly path: Path;
  }

  export interface Font {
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
        weightClass?: number;
        glyphs: readonly Glyph[];
      },
    ) => Font;
    parse(data: ArrayBuffer): Font;
  };
  export default opentype;
}
