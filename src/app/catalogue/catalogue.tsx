import { use } from 'react';
import { appLanguageNotifier, appLanguages } from '#l10n/app-language.ts';
import { pageAddress } from '#platform/page-address.ts';
import type { Platform } from '#platform/platform.ts';
import { browserWindow } from '#platform/window.ts';
import { setAppLanguage, textsOn } from '#store/settings/app-language-setting.ts';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { skinTypes } from '#ui/skin/skins.ts';
import { Providers } from '../providers.tsx';
import type { Launch } from '../startup/launch.ts';
import { launchApp } from '../startup/launch-app.ts';
import { StartupProgress } from '../startup/startup-progress.ts';
import styles from './catalogue.module.css';

const files = import.meta.glob<{ default: CataloguePage }>('/src/**/*.catalogue.tsx');

/** A page that is broken at the moment is missing from the list and doesn't take the rest along. */
async function loadPages(): Promise<readonly CataloguePage[]> {
  const modules = await Promise.allSettled(Object.values(files).map((load) => load()));
  return modules
    .flatMap((module) => {
      if (module.status === 'fulfilled') return [module.value.default];
      console.error(module.reason);
      return [];
    })
    .sort((a, b) => a.title.localeCompare(b.title));
}

let opened: Promise<[Launch, readonly CataloguePage[]]> | undefined;

const textSizes = [1, 1.15, 1.3, 2] as const;

/** Everything the app is made of, by itself, under switches for what surrounds it on a phone. */
export function Catalogue({ platform }: { readonly platform: Platform }) {
  opened ??= Promise.all([launchApp(platform, new StartupProgress()), loadPages()]);
  const [{ services }, pages] = use(opened);
  const { appearance, settings } = services;
  const id = decodeURIComponent(pageAddress().pathname.split('/')[2] ?? '');
  const page = pages.find((candidate) => candidate.id === id);

  return (
    <Providers services={services}>
      <nav className={styles.bar}>
        <a href="/catalogue">Catalogue</a>
        <Choice
          label="Skin"
          options={skinTypes}
          initial={appearance.skin.kind}
          onChoose={(kind) => appearance.setSkin(kind)}
        />
        <Choice
          label="Language"
          options={appLanguages}
          initial={appLanguageNotifier.value}
          onChoose={(language) =>
            setAppLanguage(language, settings.preferences, textsOn(platform.locale))
          }
        />
        <Choice
          label="Direction"
          options={['ltr', 'rtl'] as const}
          initial="ltr"
          onChoose={(direction) => {
            document.documentElement.dir = direction;
          }}
        />
        <Choice
          label="Text size"
          options={textSizes}
          initial={1}
          onChoose={(scale) => {
            document.documentElement.style.fontSize = `${scale * 100}%`;
          }}
        />
        <Choice
          label="Motion"
          options={['full', 'reduced'] as const}
          initial={browserWindow.reducedMotion.value ? 'reduced' : 'full'}
          onChoose={(motion) => {
            browserWindow.reducedMotion.value = motion === 'reduced';
            document.documentElement.dataset.motion = motion;
          }}
        />
      </nav>
      {page ? <page.Component /> : <PageList pages={pages} />}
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

interface ChoiceProps<Option extends string | number> {
  readonly label: string;
  readonly options: readonly Option[];
  readonly initial: Option;
  readonly onChoose: (option: Option) => void;
}

function Choice<Option extends string | number>(props: ChoiceProps<Option>) {
  const { label, options, initial, onChoose } = props;
  return (
    <select
      aria-label={label}
      defaultValue={initial}
      onChange={(event) => onChoose(options[event.target.selectedIndex]!)}
    >
      {options.map((option) => (
        <option key={option} value={option}>
          {option}
        </option>
      ))}
    </select>
  );
}
