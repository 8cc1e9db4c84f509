import { createContext, useContext } from 'react';
import { ValueNotifier } from '#base/notifier.ts';
import { useValue } from '../use-value.ts';
import { type PanelColors, panelColorsForSkin } from './panel-colors.ts';
import { type Skin, skinNamed } from './skins.ts';

/** Provided at the root and by pages with a skin of their own, such as the standby desk. */
export const SkinScope = createContext<ValueNotifier<Skin> | undefined>(undefined);

const inkAlone = new ValueNotifier<Skin>(skinNamed('ink'));

/**
 * The skin that shows now, for views that draw on a canvas: they are drawn again on every step of
 * a cross-fade. What CSS colours needs no skin, only the custom properties.
 */
export function useSkin(): Skin {
  return useValue(useContext(SkinScope) ?? inkAlone);
}

export function usePanelColors(): PanelColors {
  return panelColorsForSkin(useSkin());
}
