import { useServices } from '#services/use-services.ts';
import { appLayers } from '#ui/pages/layer-stack.ts';

/** Leaves whatever is open for the place where signs are cast. */
export function useGoCasting(): () => void {
  const { shell } = useServices();
  return () => {
    appLayers.closeAll();
    shell.goToTab('home');
  };
}
