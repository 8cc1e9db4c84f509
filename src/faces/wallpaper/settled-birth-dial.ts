import { RecentMap } from '#base/recent-map.ts';
import type { GregorianDate } from '#calendar/gregorian.ts';
import type { Text } from '#l10n/text.ts';
import { CaptionComposer } from '#l10n/words/date-captions.ts';
import type { BirthDialFrame } from '#natal/dial/birth-dial-frame.ts';
import { BirthDialState } from '#natal/dial/birth-dial-state.ts';
import { pageDialLayout } from '#natal/dial/dial-layout.ts';
import { settledFrame } from '#natal/dial/frame-step.ts';
import { skinScenePalette } from '#ui/skin/scene-palette.ts';
import type { Skin } from '#ui/skin/skins.ts';

const lastYear = 2100;
const frames = new RecentMap<string, BirthDialFrame>(12);

interface DialMoment extends GregorianDate {
  readonly hour: number | undefined;
}

/** The birth dial as it comes to rest on a moment; screens and sizes share it. */
export function settledBirthDialFrame(
  text: Text,
  skin: Skin,
  { year, month, day, hour }: DialMoment,
): BirthDialFrame {
  return frames.get([text.localeName, skin.kind, year, month, day, hour].join(), () => {
    // It moves for who wants less motion, too: a still dial knows only the skies of even hours.
    const look = {
      palette: skinScenePalette(skin),
      composer: new CaptionComposer(text),
      isStill: false,
    };
    const dial = new BirthDialState({ layout: pageDialLayout, lastYear, look });
    dial.setBirthMoment({ year, month, day, hour });
    return settledFrame(dial);
  });
}
