/*
 * Joins the services into one backend that turns a web Request into a Response. The services share
 * one People, one clock and one folder, and their routes are flattened into a single list. A
 * request is matched by path and method, its body is read, and the mood of the service decides
 * what becomes of the call. Switch objects are shared too: what the page turns is what the next
 * request reads.
 */
import { join } from 'node:path';
import { objectIn, valueInBytes } from '../../src/base/json.ts';
import type { Clock } from '../../src/platform/clock.ts';
import { noPeople, People } from '../accounts/people.ts';
import {
  type ApiRequest,
  type ApiService,
  type BackendGround,
  type MakeApiService,
  Refusal,
} from './api-service.ts';
import { whoAsks } from './bearer.ts';
import { keptValue } from './kept-value.ts';
import { answerIn, moods } from './misbehaviour.ts';
import { standInPage } from './standin-page.ts';
import { type Switch, switchOf, turnSwitch } from './switch.ts';

interface BackendParts {
  readonly clock: Clock;
  /** Keeps what the backend knows; without it everything begins anew. */
  readonly folder: string;
  readonly services: readonly MakeApiService[];
  readonly tell?: (line: string) => void;
}

export interface Backend {
  readonly people: People;
  readonly switches: Readonly<Record<string, Switch>>;
  /** Nothing where no service has that path. */
  answer(request: Request): Promise<Response> | undefined;
}

/** A path with names in it, "/uploads/:id", as what it matches. */
const pathPattern = (path: string): RegExp =>
  new RegExp(`^${path.replace(/:(\w+)/g, '(?<$1>[^/]+)')}$`);

async function readRequest(request: Request, parts: ApiRequest['parts']): Promise<ApiRequest> {
  // The body can be read just once, so both the raw bytes and the object found in them are handed
  // on.
  const bytes = new Uint8Array(await request.arrayBuffer());
  return {
    url: new URL(request.url),
    headers: request.headers,
    parts,
    body: objectIn(valueInBytes(bytes)) ?? {},
    bytes,
    signal: request.signal,
  };
}

function responseOf(answer: object | undefined): Response {
  if (answer instanceof Response) return answer;
  return answer ? Response.json(answer) : new Response(null, { status: 204 });
}

function routesOf({ name, routes = {}, openRoutes = {} }: ApiService, people: People) {
  const forPeople = Object.entries(routes).map(([route, call]) => {
    // Refuses by throwing before the call begins, so a route for people never runs without a
    // person.
    const open = (request: ApiRequest) => call(whoAsks(people, request), request);
    return [route, open] as const;
  });
  // Open routes come first, and the first match wins where two have the same method and path.
  return [...Object.entries(openRoutes), ...forPeople].map(([route, call]) => {
    const [method, path = ''] = route.split(' ');
    return { name, method, pattern: pathPattern(path), call };
  });
}

/** The backend in small: what the app's calls find when it runs on this machine. */
export function openBackend({ clock, folder, services, tell = () => {} }: BackendParts): Backend {
  const keep: BackendGround['keep'] = (name, initial) =>
    keptValue(join(folder, `${name}.json`), initial);
  // The callback uses "made", which is declared below, so it must not run while People is being
  // constructed.
  const people = new People(keep('people', noPeople()), clock, (personId) => {
    for (const service of made) service.forget?.(personId);
  });
  const made = services.map((make) => make({ clock, folder, people, keep, tell }));
  const moodOf = Object.fromEntries(made.map(({ name }) => [name, switchOf(...moods)]));
  // Later services win where names are equal, even over the mood switch of a service.
  const switches = Object.assign({}, moodOf, ...made.map((service) => service.switches));
  const lostLast = new Set<string>();
  const routes = made.flatMap((service) => routesOf(service, people));

  async function answerRoute(request: Request, route: (typeof routes)[number]): Promise<Response> {
    const url = new URL(request.url);
    const read = await readRequest(request, route.pattern.exec(url.pathname)?.groups ?? {});
    try {
      const work = async () => responseOf(await route.call(read));
      return await answerIn(moodOf[route.name]!.value, request, work, () => {
        if (request.method === 'GET') return false;
        // Losing alternates for each service: delete finds no mark, so the first POST is lost and
        // marked; the second finds the mark, removes it and arrives; the third is lost again.
        const isNext = !lostLast.delete(route.name);
        if (isNext) lostLast.add(route.name);
        return isNext;
      });
    } catch (error) {
      // Refusals of the mood and of the route end here alike. A lost answer goes on to the host,
      // which has to break the connection.
      if (error instanceof Refusal) return error.answerTo(url);
      throw error;
    }
  }

  return {
    people,
    switches,
    answer(request) {
      const { pathname, searchParams } = new URL(request.url);
      if (pathname === '/standin') {
        for (const [name, one] of Object.entries(switches))
          turnSwitch(one as Switch, searchParams.get(name));
        return Promise.resolve(standInPage(made, switches));
      }
      const there = routes.filter(({ pattern }) => pattern.test(pathname));
      const route = there.find(({ method }) => method === request.method);
      if (route) return answerRoute(request, route);
      if (!pathname.startsWith('/api/')) return undefined;
      // 405 if the path is there under another method, otherwise 404.
      const refusal = new Refusal(there.length ? 405 : 404, 'not_found');
      return Promise.resolve(refusal.answerTo(new URL(request.url)));
    },
  };
}
