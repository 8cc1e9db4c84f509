import { clamp } from '#base/numbers.ts';
import { blueOf, colorLuminance, greenOf, redOf } from '#ui/color/color.ts';
import { nightRedSkin, type Skin } from '#ui/skin/skins.ts';

/** Red, green and blue, 0 to 255. */
export type RgbTriple = readonly [red: number, green: number, blue: number];

/** How the colours of a sky come out in a skin. */
export class SkyInk {
  readonly isNightRed: boolean;
  readonly isDark: boolean;
  readonly #skin: Skin;

  constructor(skin: Skin) {
    this.#skin = skin;
    this.isNightRed = skin.name === nightRedSkin.name;
    this.isDark = colorLuminance(skin.paper) < 0.3;
  }

  /** On dark skins a little deeper, on light ones half way to paper. */
  toned([red, green, blue]: RgbTriple): RgbTriple {
    if (this.isNightRed) return [red, green, blue];
    if (this.isDark) return [0.8 * red, 0.8 * green, 0.82 * blue];
    return [(red + 243) / 2, (green + 236) / 2, (blue + 224) / 2];
  }

  /** As CSS; by night red everything is a shade of one colour. */
  css(triple: RgbTriple, opacity = 1): string {
    const [red, green, blue] = this.isNightRed ? this.#redOf(triple) : triple;
    const channel = (value: number) => Math.round(clamp(value, 0, 255));
    return `rgb(${channel(red)} ${channel(green)} ${channel(blue)} / ${clamp(opacity, 0, 1)})`;
  }

  #redOf([red, green, blue]: RgbTriple): RgbTriple {
    const { ink } = this.#skin;
    const light = (0.299 * red + 0.587 * green + 0.114 * blue) / 255;
    return [redOf(ink) * light, greenOf(ink) * light, blueOf(ink) * light];
  }
}
