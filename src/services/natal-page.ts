import { appLayers } from '#ui/pages/layer-stack.ts';
import { openRoute } from './routes.ts';

/** Shows the user's birth: the page that is open already, or a new one. */
export async function openNatalPage(): Promise<void> {
  const open = appLayers.find('natal');
  if (open) appLayers.backTo(open);
  else await openRoute('natal', {});
}
