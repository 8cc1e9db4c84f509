/**
 * Types the virtual module's default export as a read-only notice list.
 */
declare module 'virtual:package-notices' {
  import type { Notice } from '#app/notices/notices.ts';

  const notices: readonly Notice[];
  export default notices;
}
