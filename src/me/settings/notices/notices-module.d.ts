/**
 * Types the virtual module, so that its import is checked like any other.
 */
declare module 'virtual:package-notices' {
  import type { Notice } from '#me/settings/notices/notices.ts';

  const notices: readonly Notice[];
  export default notices;
}
