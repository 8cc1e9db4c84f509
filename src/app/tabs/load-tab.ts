import type { ComponentType } from 'react';
import type { Tab } from './tabs.ts';

const loading = new Map<Tab, Promise<ComponentType>>();
const loaded = new Map<Tab, ComponentType>();

/** The page if its files are there. */
export const loadedTab = (tab: Tab): ComponentType | undefined => loaded.get(tab);

async function fetchTab(tab: Tab): Promise<ComponentType> {
  const { default: Page } = await tab.load();
  loaded.set(tab, Page);
  return Page;
}

/** Fetches a page's files; asked again after a failure, it tries again. */
export function loadTab(tab: Tab): Promise<ComponentType> {
  let request = loading.get(tab);
  if (!request) {
    request = fetchTab(tab);
    loading.set(tab, request);
    request.catch(() => loading.delete(tab));
  }
  return request;
}
