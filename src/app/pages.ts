import type { RoutePages } from '#services/routes.ts';

/** Where each page is; its files are fetched when it is first opened. */
export const pages: RoutePages = {
  signViewer: {
    screen: 'signOverlay',
    load: () => import('#reading/card/sign-viewer.page.tsx'),
  },
};
