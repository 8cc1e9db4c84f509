import { openRoute } from './routes.ts';
import type { ShareItem } from './sharing/share-item.ts';

/** Shows a picture as it may be sent; completes once the panel is closed. */
export async function openSharePanel(item: ShareItem): Promise<void> {
  await openRoute('sharePanel', { item });
}
