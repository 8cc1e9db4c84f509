/*
 * Turns a skin into the colours of the water clock. The water tones come from fixed tables, one
 * for each kind of skin and one for night red, while metal and lettering are derived from the
 * skin's own colours.
 */
import { atOpacity, type Color, mixColors } from '#ui/color/color.ts';
import { nightRedSkin, type Skin, type SkinType } from '#ui/skin/skins.ts';

export interface ClepsydraPalette {
  /** Metal from its lit edge to the far one. */
  readonly vessel: readonly [Color, Color, Color, Color];
  readonly outline: Color;
  readonly tankWater: Color;
  readonly pipe: Color;
  readonly water: Color;
  /** Float, drops and the level that is read. */
  readonly bright: Color;
  readonly rod: readonly [Color, Color, Color];
  readonly ticks: Color;
  readonly chip: Color;
  readonly currentLabel: Color;
  readonly otherLabel: Color;
  readonly number: Color;
  readonly quiet: Color;
}

/**
 * The order counts: the tables below are bare tuples that clepsydraPaletteFor takes apart by
 * position, and two swapped colours would still compile.
 */
type Waters = readonly [water: Color, pipe: Color, chip: Color, tank: Color, bright: Color];

const nightWaters: Waters = [0x60ec4636, 0x40ec4636, 0x38ec4636, 0x80ec4636, 0xffff6856];
const waters: Readonly<Record<SkinType, Waters>> = {
  ink: [0x50c8a86a, 0x35c8a86a, 0x2844685a, 0x705a8c7a, 0xff7cb5a0],
  paper: [0x80527872, 0x605a4832, 0x287a9a95, 0x80527872, 0xff527872],
  jade: [0x606db8a2, 0x406db8a2, 0x306db8a2, 0x806db8a2, 0xff8ce6cb],
  cinnabar: [0x60e05343, 0x40e05343, 0x28e05343, 0x80e05343, 0xffff7a6b],
  azure: [0x60568bbd, 0x40568bbd, 0x30568bbd, 0x80568bbd, 0xff7cb8f0],
};

export function clepsydraPaletteFor(skin: Skin): ClepsydraPalette {
  // Told by name, because night red has one of the ordinary kinds as well and would otherwise get
  // that kind's waters.
  const isNightRed = skin.name === nightRedSkin.name;
  const [water, pipe, chip, tankWater, bright] = isNightRed ? nightWaters : waters[skin.kind];
  // Mixes the skin's deep colour with its accent; the opacity is set last, so the metal is opaque
  // whatever the two carry.
  const metal = (share: number) => atOpacity(mixColors(skin.deep, skin.accent, share), 1);
  const isBright = skin.kind === 'ink' || skin.kind === 'cinnabar';
  return {
    vessel: [metal(0.26), metal(0.46), metal(0.34), metal(0.16)],
    outline: atOpacity(skin.accent, 0.5),
    ...{ tankWater, pipe, water, bright, chip },
    rod: [metal(0.3), metal(0.5), metal(0.24)],
    ticks: skin.ink,
    currentLabel: isNightRed ? bright : skin.accentBright,
    otherLabel: skin.inkTertiary,
    number: isBright ? skin.accentBright : skin.ink,
    quiet: skin.inkSecondary,
  };
}
