/** The faces offered for plain text, by the names they are stored under. */
export const bodyFontFamilies = {
  inter: 'Inter',
  jakarta: 'Plus Jakarta Sans',
  lora: 'Lora',
} as const;

export type BodyFont = keyof typeof bodyFontFamilies;

export const bodyFontNamed = (name: string | undefined): BodyFont =>
  name !== undefined && Object.hasOwn(bodyFontFamilies, name) ? (name as BodyFont) : 'inter';
