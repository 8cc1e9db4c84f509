import type { Connect, Plugin } from 'vite';
import { answerJson } from './service.ts';
import { services } from './services.ts';

const answer: Connect.NextHandleFunction = async (request, response, next) => {
  const url = new URL(request.url ?? '/', 'http://standin');
  if (!url.pathname.startsWith('/standin/')) return next();
  const service = services.find(({ path }) => `${url.pathname}/`.startsWith(`${path}/`));
  if (!service) return answerJson(response, { error: 'no such service' }, 404);
  url.pathname = url.pathname.slice(service.path.length);
  try {
    await service.answer(url, request, response);
  } catch (error) {
    next(error);
  }
};

/** Puts the stand-in services on the app's own address. */
export function standIn(): Plugin {
  return {
    name: 'stand-in-services',
    configureServer: ({ middlewares }) => {
      middlewares.use(answer);
    },
    configurePreviewServer: ({ middlewares }) => {
      middlewares.use(answer);
    },
  };
}
