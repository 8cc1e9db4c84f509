import { type ReactNode, useEffect, useRef, useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { useSharePicture } from '#reading/share/use-share-picture.ts';
import { openRoute } from '#services/routes.ts';
import { PictureShare } from '#services/sharing/picture-share.ts';
import type { ShareChoices, ShareItem } from '#services/sharing/share-item.ts';
import { tellOfPicture } from '#services/sharing/tell-of-picture.ts';
import { useServices } from '#services/use-services.ts';
import { type BirthWallpaperItem, birthWallpaperItemOf } from '#services/wallpaper-args.ts';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { useBackLevel } from '#ui/pages/use-back-level.ts';
import { showToast } from '#ui/sheets/toast.ts';
import type { SceneClock } from '../dial/scene-clock.ts';
import type { NatalDraft } from '../natal-draft.ts';
import { BirthShareSheet } from './birth-share-sheet.tsx';
import { skyShareItem } from './sky-share-item.ts';

interface BirthShare {
  /** The page below can't be touched then. */
  readonly isOpen: boolean;
  readonly openShare: () => void;
  /** To be put over the page. */
  readonly sheet: ReactNode;
}

/** Below the title of the sheet, which leaves the window's upper edge free. */
const toastTop = (safeTop: number): number => Math.max(safeTop, 12) + 54;

/** Lets the sky of a birth dial be sent as a picture, from a sheet that is a part of its page. */
export function useBirthShare(clock: SceneClock, draft: Pick<NatalDraft, 'fields'>): BirthShare {
  const { platform, sound } = useServices();
  const text = useText();
  const [item, setItem] = useState<ShareItem>();
  const [birth, setBirth] = useState<BirthWallpaperItem>();
  const [choices, setChoices] = useState<ShareChoices>({ on: new Set() });
  // The dial stands still from the tap on, which Back takes back even before there is a picture.
  const [isAsked, setAsked] = useState(false);
  const close = () => setAsked(false);
  const { padding } = useWindowData();
  // At the lower edge it would hide the very buttons of the sheet.
  const toastPlace = useRef({});
  toastPlace.current = { topOffset: toastTop(padding.top) };
  const [share] = useState(
    () =>
      new PictureShare({
        platform,
        kind: 'birth',
        ...tellOfPicture(() => toastPlace.current),
      }),
  );
  const picture = useSharePicture({
    item: isAsked ? item : undefined,
    choices,
    share,
    onFailed() {
      close();
      showToast((words) => words('shareOpenFailed'));
    },
  });
  const isOpen = isAsked && picture !== undefined;
  useBackLevel(isAsked, close);
  useEffect(() => {
    if (!isAsked) return;
    clock.pause();
    return () => clock.resume();
  }, [clock, isAsked]);

  return {
    isOpen,
    openShare() {
      const { frame, selection } = clock.dial;
      if (isAsked || !frame) return;
      sound.selectionHaptic();
      const sky = skyShareItem(frame, selection);
      setItem(sky);
      setBirth(birthWallpaperItemOf(draft.fields));
      setChoices(sky.firstChoices);
      setAsked(true);
    },
    sheet: (
      <BirthShareSheet
        isOpen={isOpen}
        options={item?.options(text) ?? []}
        picture={picture}
        share={share}
        choices={choices}
        onChoices={(next) => {
          sound.selectionHaptic();
          setChoices(next);
        }}
        onWallpaper={
          birth &&
          (() => {
            sound.selectionHaptic();
            close();
            void openRoute('wallpaperPreview', { birth });
          })
        }
        onClose={close}
      />
    ),
  };
}
