import { build, type PreviewServer, preview } from 'vite';

/**
 * What to build to run beside the stand-ins: the app otherwise as people get it, or with the
 * catalogue and the stand-ins' switches.
 */
export type BuildKind = 'trial' | 'development';

export const buildFolder = (kind: BuildKind): string => `.cache/${kind}`;

export async function buildApp(kind: BuildKind): Promise<void> {
  await build({
    mode: kind,
    logLevel: 'warn',
    build: { outDir: buildFolder(kind), emptyOutDir: true },
  });
}

export interface ServedApp {
  readonly address: string;
  close(): Promise<void>;
}

/** Serves a build with the stand-in services beside it; port 0 takes any free one. */
export async function serveApp(kind: BuildKind, port = 0, host?: string): Promise<ServedApp> {
  const server: PreviewServer = await preview({
    mode: kind,
    logLevel: 'warn',
    build: { outDir: buildFolder(kind) },
    preview: { port, host },
  });
  const address = server.resolvedUrls?.local[0] ?? server.resolvedUrls?.network[0];
  if (!address) throw new Error('The server has no address');
  return { address: address.replace(/\/$/, ''), close: () => server.close() };
}
