import type { ReactNode } from 'react';
import { appLayers, type FrameProps } from '../pages/layer-stack.ts';
import type { ScreenId } from '../pages/screen-id.ts';
import type { Skin } from '../skin/skins.ts';
import { SheetFrame, type SheetLook } from './sheet-frame.tsx';

export interface SheetOptions extends SheetLook {
  readonly screen: ScreenId;
  readonly skin?: Skin;
}

/**
 * Opens a sheet over everything. The promise gives what it was closed with (`useLayer().close`),
 * or nothing when the user dismissed it.
 */
export function pushSheetRoute<Result>(
  content: ReactNode,
  { screen, skin, ...look }: SheetOptions,
): Promise<Result | undefined> {
  const frame = (props: FrameProps) => <SheetFrame {...props} {...look} />;
  return appLayers.open<Result>({ screen, skin, content, frame, catchable: true }).result;
}
