import { createContext, useCallback, useContext, useSyncExternalStore } from 'react';
import { type Listener, ValueNotifier } from '#base/notifier.ts';
import { useMotionSettings } from '../motion/activity.tsx';
import { type PanelColors, panelColorsForSkin } from './panel-colors.ts';
import { type Skin, skinNamed } from './skins.ts';

/** Provided at the root and by pages with a skin of their own, such as the standby desk. */
export const SkinScope = createContext<ValueNotifier<Skin> | undefined>(undefined);

const inkAlone = new ValueNotifier<Skin>(skinNamed('ink'));

/**
 * The skin that shows now, for views that draw on a canvas: where people look at them, they are
 * drawn again on every step of a cross-fade. What CSS colours needs no skin, only the custom
 * properties.
 */
export function useSkin(): Skin {
  const shown = useContext(SkinScope) ?? inkAlone;
  const { active } = useMotionSettings();
  const listen = useCallback((listener: Listener) => shown.listen(listener), [shown]);
  return useSyncExternalStore(listen, () =>
    active ? shown.value : (shown.value.blend?.to ?? shown.value),
  );
}

export function usePanelColors(): PanelColors {
  return panelColorsForSkin(useSkin());
}
