import { compareVersionTriples } from '#backend/manifest/version-triple.ts';
import type { ValueNotifier } from '#base/notifier.ts';
import { loadPart } from '#platform/load-part.ts';
import type { AppServices } from '#services/services.ts';

const loadNews = () => import('#notify/news/whats-new.tsx');

const whenTrue = (flag: ValueNotifier<boolean>): Promise<void> =>
  new Promise((resolve) => {
    if (flag.value) return resolve();
    const stop = flag.listen(() => {
      if (!flag.value) return;
      stop();
      resolve();
    });
  });

/** Tells once what the version that runs has brought, when the home screen has come to rest. */
export async function tellNews(services: AppServices): Promise<void> {
  const { touchpoints } = services;
  const seen = touchpoints?.seenVersions.lastSeenVersion;
  if (!touchpoints || !seen || compareVersionTriples(seen, touchpoints.version) >= 0) return;
  const news = await loadPart(loadNews).catch(() => undefined);
  // Without its files the next start tells.
  if (!news) return;
  const tell = async () => {
    await whenTrue(touchpoints.isHomeAtRest);
    return news.maybeShowWhatsNewAtHome(services);
  };
  if (await tell()) return;
  await touchpoints.refreshed;
  await tell();
}
