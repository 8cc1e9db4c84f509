import { openRoute } from '#services/routes.ts';
import { useServices } from '#services/use-services.ts';
import { isShortWindow } from '#ui/layout/device-layout.ts';
import { useDeviceLayout } from '#ui/layout/use-device-layout.tsx';
import { showToast } from '#ui/sheets/toast.ts';
import { useHome } from '../panel/home-context.ts';

/** Asks for the user's birth over the home screen; tells whether there is one afterwards. */
export function useBirthEntry(): () => Promise<boolean> {
  const { flash } = useHome();
  const { natal, sound } = useServices();
  // There the sheet's dial would be too small to turn.
  const isLow = isShortWindow(useDeviceLayout());
  return async () => {
    sound.selectionHaptic();
    if (isLow) await openRoute('natalEdit', {});
    else {
      const isSaved = await openRoute('natalSheet', {
        onSaved: ({ color, strength }) => flash.flash(color, strength),
      });
      if (isSaved) showToast((text) => text('natalSavedNotice'));
    }
    return natal.entry !== undefined;
  };
}
