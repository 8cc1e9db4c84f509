import { useCallback, useMemo } from 'react';
import { useUiLanguage } from '#ui/controls/use-type.ts';
import { Painted } from '#ui/icons/painted.tsx';
import type { Size } from '#ui/layout/device-layout.ts';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { isCjkLanguage } from '#ui/text/font-fallback.ts';
import type { SlipFace } from './slip-face.ts';
import { paintSlip, type SlipLook } from './slip-painter.ts';

/** How letters are written on the slips of this page. */
export function useSlipLook(): SlipLook {
  const language = useUiLanguage();
  const { textScale } = useWindowData();
  return useMemo(() => {
    const root = getComputedStyle(document.documentElement);
    const families = root.getPropertyValue('--body-families') || 'sans-serif';
    return { families, spaced: isCjkLanguage(language), textScale };
  }, [language, textScale]);
}

interface SlipPictureProps extends Size {
  /** Another object is drawn anew. */
  readonly face: SlipFace;
  readonly look: SlipLook;
}

export function SlipPicture({ face, look, width, height }: SlipPictureProps) {
  const paint = useCallback(
    (pen: CanvasRenderingContext2D, size: Size) => paintSlip(pen, size, face, look),
    [face, look],
  );
  return <Painted paint={paint} width={width} height={height} />;
}
