import { type ReactNode, useEffect, useState } from 'react';
import { joinTexts } from '#l10n/join-texts.ts';
import { useText } from '#l10n/use-text.tsx';
import { PictureShare } from '#services/sharing/picture-share.ts';
import { useServices } from '#services/use-services.ts';
import { useBackLevel } from '#ui/pages/use-back-level.ts';
import { showToast } from '#ui/sheets/toast.ts';
import type { SceneClock } from '../dial/scene-clock.ts';
import { BirthShareSheet } from './birth-share-sheet.tsx';
import { dateLine } from './sky-share-card.ts';
import { type SharedSky, useSkyPicture } from './use-sky-picture.ts';

interface BirthShare {
  /** The page below can't be touched then. */
  readonly isOpen: boolean;
  readonly openShare: () => void;
  /** To be put over the page. */
  readonly sheet: ReactNode;
}

/** Lets the sky of a birth dial be sent as a picture, from a sheet that is a part of its page. */
export function useBirthShare(clock: SceneClock): BirthShare {
  const { platform, sound } = useServices();
  const text = useText();
  const [sky, setSky] = useState<SharedSky>();
  const [hidesYear, setHidesYear] = useState(false);
  const [share] = useState(
    () =>
      new PictureShare({
        platform,
        kind: 'birth',
        onFailed: () => showToast((words) => words('shareOpenFailed')),
        onSaved: () => showToast((words) => words('savedToPhotos')),
      }),
  );
  const close = () => setSky(undefined);
  const picture = useSkyPicture({
    sky,
    hidesYear,
    share,
    onFailed: () => {
      close();
      showToast(text('shareOpenFailed'));
    },
  });
  const isOpen = sky !== undefined && picture !== undefined;
  // The dial stands still from the tap on, which Back takes back even before there is a picture.
  const isFrozen = sky !== undefined;
  useBackLevel(isFrozen, close);
  useEffect(() => {
    if (!isFrozen) return;
    clock.pause();
    return () => clock.resume();
  }, [clock, isFrozen]);

  return {
    isOpen,
    openShare() {
      const { frame, selection } = clock.dial;
      if (sky || !frame) return;
      sound.selectionHaptic();
      setHidesYear(false);
      setSky({ frame, selection });
    },
    sheet: (
      <BirthShareSheet
        isOpen={isOpen}
        picture={picture}
        spoken={joinTexts(text, [
          text('birthSkyTagline'),
          sky && dateLine(sky.frame, 0, hidesYear),
          sky && dateLine(sky.frame, 1, hidesYear),
        ])}
        share={share}
        hidesYear={sky?.selection.day === undefined ? undefined : hidesYear}
        onHideYear={(hides) => {
          sound.selectionHaptic();
          setHidesYear(hides);
        }}
        onClose={close}
      />
    ),
  };
}
