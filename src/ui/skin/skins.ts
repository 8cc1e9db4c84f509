/*
 * Holds the colour tables of the skins and mixes two of them for a cross-fade. Each table row is
 * turned into a skin once, when the module loads, and lookups hand out that same object. A mixed
 * skin is an ordinary skin that also remembers its two sides and the share, so readers can take
 * either the colours that show now or the skin it is heading for.
 */
import { type Color, mixColors } from '../color/color.ts';

/**
 * The type, the check in isSkinType and the order in lists all follow from this array.
 */
export const skinTypes = ['ink', 'paper', 'jade', 'cinnabar', 'azure'] as const;
export type SkinType = (typeof skinTypes)[number];

/**
 * The order is the column order of the rows below. The ninth name, 'accent', takes the ninth
 * colour, which is 0xffc8a86a for ink. Moving a name without moving its column would give roles
 * the wrong colours, and the compiler wouldn't notice.
 */
export const skinColorNames = [
  'deep',
  'paper',
  'raised',
  'panel',
  'shade',
  'rim',
  'accentFaint',
  'accentSoft',
  'accent',
  'accentBright',
  'ink',
  'inkSecondary',
  'inkTertiary',
  'seal',
  'accentWash',
] as const;
export type SkinColorName = (typeof skinColorNames)[number];
export type SkinColors = Readonly<Record<SkinColorName, Color>>;

export interface Skin extends SkinColors {
  readonly kind: SkinType;
  readonly name: string;
  readonly subtitle: string;
  readonly material: string;
  /** Set while one skin fades into another. */
  readonly blend?: { readonly from: Skin; readonly to: Skin; readonly share: number };
}

/**
 * The type leaves the number of colours open. A row needs one for each name in skinColorNames,
 * since the cast in skinFrom hides a missing one.
 */
type Row = readonly [kind: SkinType, name: string, subtitle: string, material: string, ...Color[]];

function skinFrom([kind, name, subtitle, material, ...colors]: Row): Skin {
  const named = Object.fromEntries(skinColorNames.map((role, place) => [role, colors[place]]));
  return { kind, name, subtitle, material, ...(named as SkinColors) };
}

// biome-ignore format: a table reads by its columns
const skins: Readonly<Record<SkinType, Skin>> = {
  ink: skinFrom(['ink', '墨玉', '夜观 · 青铜与墨', '青铜胎 · 墨玉面',
    0xff07070a, 0xff101014, 0xff27282b, 0xff221c17, 0xff0d0b0b, 0xff3d2c1c, 0x2ec8a86a, 0x6bc8a86a,
    0xffc8a86a, 0xfff0dfae, 0xffe9e4d8, 0xb8e9e4d8, 0x85e9e4d8, 0xffcf4b3a, 0x4dc8a86a]),
  paper: skinFrom(['paper', '纸白', '晨读 · 宣纸与朱砂', '宣纸 · 木镇纸',
    0xffe7dfd0, 0xfff3ece0, 0xfffbf6ec, 0xfffbf7ee, 0xffeae0cf, 0xffcdbb9c, 0x333c3024, 0x7a3c3024,
    0xff8a6a3a, 0xff6b4f28, 0xff2c2721, 0x9e2c2721, 0x802c2721, 0xffb03a2c, 0x38b03a2c]),
  jade: skinFrom(['jade', '松青', '山行 · 矿物与苔', '玉石 · 苔痕',
    0xff08100d, 0xff0e1614, 0xff212e29, 0xff192a24, 0xff0b1411, 0xff2b443a, 0x2e85c4a8, 0x6b85c4a8,
    0xff96c2aa, 0xffc8e6d6, 0xffe2eee6, 0xb8e2eee6, 0x85e2eee6, 0xffd86a54, 0x4d85c4a8]),
  cinnabar: skinFrom(['cinnabar', '朱漆', '礼器 · 大漆与金', '大漆 · 描金',
    0xff120806, 0xff180e0c, 0xff332420, 0xff2f1410, 0xff140705, 0xff522119, 0x2ee57a44, 0x6be57a44,
    0xffe4a872, 0xffffd4a8, 0xfffaeee4, 0xb8faeee4, 0x85faeee4, 0xffd84c36, 0x4de57a44]),
  azure: skinFrom(['azure', '霁蓝', '观星 · 釉色与银', '霁蓝釉 · 银错',
    0xff060b10, 0xff0c131a, 0xff1f2b36, 0xff152536, 0xff091017, 0xff223c57, 0x2e6ba4d9, 0x6b6ba4d9,
    0xff8ab7dd, 0xffc4e0f8, 0xffe5effa, 0xb8e5effa, 0x85e5effa, 0xffdd6458, 0x4d6ba4d9]),
};

/** The standby desk's own skin at night; not offered for choice. */
// biome-ignore format: a table reads by its columns
export const nightRedSkin: Skin = skinFrom(['ink', '夜间红', 'StandBy 夜间红', '朱漆 · 暗夜',
  0xff000000, 0xff0d0302, 0xff1e0a08, 0x1fec4636, 0x07ec4636, 0xff4a100b, 0x57ec4636, 0x80ec4636,
  0xffff6856, 0xffff9e8f, 0xffff6856, 0xb8ec4636, 0x85ec4636, 0xffff6856, 0x4dec4636]);

export const skinNamed = (kind: SkinType): Skin => skins[kind];

/**
 * The cast merely satisfies the parameter type of includes; a value of another type matches
 * nothing and gives false.
 */
export const isSkinType = (name: unknown): name is SkinType => skinTypes.includes(name as SkinType);

/** The kind that a skin is or is turning into. */
export const baseSkinKind = (skin: Skin): SkinType => skin.blend?.to.kind ?? skin.kind;

const blendColors = (from: Skin, to: Skin, share: number): SkinColors =>
  Object.fromEntries(
    skinColorNames.map((role) => [role, mixColors(from[role], to[role], share)]),
  ) as SkinColors;

/** The skin part of the way between two others; its kind and names change half way. */
export function blendSkins(from: Skin, to: Skin, share: number): Skin {
  // At both ends the given skin itself comes back, not a copy, so a finished fade ends on the
  // plain target without a blend around it.
  if (share <= 0) return from;
  if (share >= 1) return to;
  // A share of exactly 0.5 already counts as the target.
  const { kind, name, subtitle, material } = share < 0.5 ? from : to;
  const colors = blendColors(from, to, share);
  // The start may be a blend itself, when a fade is interrupted. Its mixed colours are then the
  // starting point, and baseSkinKind looks at the outer target: half way from ink to paper and
  // then on to azure gives azure.
  return { kind, name, subtitle, material, ...colors, blend: { from, to, share } };
}
