/*
 * Starts the real app services once and shows catalogue pages on top of them, with switches beside
 * the pages. The address decides both which modules are loaded and which page is shown; without a
 * match there is a list of links. Starting and loading run side by side, and the component
 * suspends until both are done.
 */
import { use } from 'react';
import { pageAddress } from '#platform/page-address.ts';
import type { Platform } from '#platform/platform.ts';
import { startIsOver } from '#platform/spare-time.ts';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { UiRoot } from '#ui/pages/ui-root.tsx';
import { followLifecycle } from '../follow-lifecycle.ts';
import { Providers } from '../providers.tsx';
import { launchApp } from '../startup/launch-app.ts';
import { StartupProgress } from '../startup/startup-progress.ts';
import styles from './catalogue.module.css';
import { SurroundingsScope } from './surroundings.tsx';
import { openSwitches, Switches } from './switches.tsx';

/**
 * The glob gives a loader per file; a module is fetched only when its loader is called.
 */
const files = import.meta.glob<{ default: CataloguePage }>('/src/**/*.catalogue.tsx');

/**
 * The path /catalogue/answers splits into an empty part, catalogue and answers, so the third part
 * is the id. Without one the id is empty.
 */
const wantedId = (): string => decodeURIComponent(pageAddress().pathname.split('/')[2] ?? '');

/**
 * The page that is named like its file comes alone, else all come. A page that is broken at the
 * moment is missing from the list and doesn't take the rest along.
 */
async function loadPages(): Promise<readonly CataloguePage[]> {
  const own = Object.keys(files).filter((file) => file.endsWith(`/${wantedId()}.catalogue.tsx`));
  const wanted = own.length > 0 ? own : Object.keys(files);
  // allSettled waits for all modules and keeps the failures apart, where Promise.all would reject
  // at the first broken page.
  const modules = await Promise.allSettled(wanted.map((file) => files[file]!()));
  return modules
    .flatMap((module) => {
      if (module.status === 'fulfilled') return [module.value.default];
      console.error(module.reason);
      return [];
    })
    .sort((a, b) => a.title.localeCompare(b.title));
}

async function openCatalogue(platform: Platform) {
  const progress = new StartupProgress();
  // Calls takeOver at progress events as soon as there is one, so the start isn't left waiting for
  // a screen to do it.
  const stop = progress.listen(() => void progress.takeOver?.());
  const [{ services }, pages] = await Promise.all([launchApp(platform, progress), loadPages()]);
  stop();
  followLifecycle(services);
  startIsOver();
  return { services, pages, switches: openSwitches(services) };
}

/**
 * Kept outside the component, because use needs the same promise at each render; a new one each
 * time would start the services again and suspend anew.
 */
let opened: ReturnType<typeof openCatalogue> | undefined;

/** Everything the app is made of, by itself, under switches for what surrounds it on a phone. */
export function Catalogue({ platform }: { readonly platform: Platform }) {
  opened ??= openCatalogue(platform);
  const { services, pages, switches } = use(opened);
  // Matched by the page's own id, while loading went by the file's name; if the two differ, the
  // list appears instead.
  const page = pages.find(({ id }) => id === wantedId());

  return (
    <Providers services={services}>
      <SurroundingsScope>
        <UiRoot>
          <div className={styles.scroller}>
            {page ? <page.Component /> : <PageList pages={pages} />}
          </div>
        </UiRoot>
      </SurroundingsScope>
      <Switches switches={switches} />
    </Providers>
  );
}

function PageList({ pages }: { readonly pages: readonly CataloguePage[] }) {
  return (
    <ul className={styles.pages}>
      {pages.map(({ id, title }) => (
        <li key={id}>
          <a href={`/catalogue/${id}`}>{title}</a>
        </li>
      ))}
    </ul>
  );
}
