import type { Connect, Plugin } from 'vite';
import { type Backend, openBackend } from './ground/backend.ts';
import { LostAnswer } from './ground/misbehaviour.ts';
import { answerJson } from './service.ts';
import { apiServices, services } from './services.ts';
import { sendWebResponse, webRequest } from './web-requests.ts';

const answerHost: Connect.NextHandleFunction = async (request, response, next) => {
  // Two slashes would begin the name of a host, and may be no address at all.
  if (!request.url?.startsWith('/standin/')) return next();
  const url = new URL(request.url, 'http://standin');
  // The added slashes make whole segments match: a service at /standin/a gets /standin/a and
  // /standin/a/b, but not /standin/ab.
  const service = services.find(({ path }) => `${url.pathname}/`.startsWith(`${path}/`));
  if (!service) return answerJson(response, { error: 'no such service' }, 404);
  // The service sees the path without its own prefix.
  url.pathname = url.pathname.slice(service.path.length);
  try {
    await service.answer(url, request, response);
  } catch (error) {
    next(error);
  }
};

const isBackendPath = (path: string): boolean => /^\/(api|standin)(\/|\?|$)/.test(path);

const answerFrom =
  (backend: Backend): Connect.NextHandleFunction =>
  async (request, response, next) => {
    if (!isBackendPath(request.url ?? '')) return next();
    try {
      const answer = backend.answer(webRequest(request, response));
      if (!answer) return next();
      await sendWebResponse(await answer, response);
    } catch (error) {
      // A lost answer is wanted, so it isn't logged.
      if (!(error instanceof LostAnswer)) console.error('The stand-in backend failed:', error);
      // Without a beginning, browsers would ask a second time by themselves.
      response.writeHead(200, { 'content-length': 2 });
      // Two bytes are promised and one is sent. The connection is cut once that byte is written,
      // so the app sees an answer that breaks off.
      response.write('{', () => response.destroy());
    }
  };

function serve({ middlewares }: { readonly middlewares: Connect.Server }): void {
  const backend = openBackend({
    clock: { now: Date.now },
    folder: process.env.STANDIN_DATA ?? '.standin',
    services: apiServices,
    tell: console.info,
  });
  // Has to come first: the handler below answers 404 for unknown paths under /standin/ and would
  // hide routes that the backend has there.
  middlewares.use(answerFrom(backend));
  middlewares.use(answerHost);
}

/** Puts the stand-in services on the app's own address. */
export const standIn = (): Plugin => ({
  name: 'stand-in-services',
  configureServer: serve,
  configurePreviewServer: serve,
});
