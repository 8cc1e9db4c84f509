import type { HttpRequest } from '#platform/http.ts';

export type Query = Readonly<Record<string, string | number | boolean | undefined>>;

export interface BackendRequest extends Omit<HttpRequest, 'url'> {
  readonly path: string;
  readonly query?: Query | undefined;
  readonly accessToken?: string | undefined;
}

/** The backend's own address may have a path, with or without a slash at its end. */
function addressAtBackend(backend: string, path: string, query?: Query): string {
  const address = new URL(`${backend.replace(/\/$/, '')}${path.startsWith('/') ? '' : '/'}${path}`);
  if (query) {
    const named = Object.entries(query).map(([name, value]) => [name, String(value ?? '')]);
    address.search = new URLSearchParams(named).toString();
  }
  return address.href;
}

/** What every call to the backend has in common: where it goes, and for whom. A text is JSON. */
export function toBackend(backend: string, request: BackendRequest): HttpRequest {
  const { path, query, accessToken, headers, ...rest } = request;
  return {
    ...rest,
    url: addressAtBackend(backend, path, query),
    headers: {
      ...headers,
      ...(accessToken && { Authorization: `Bearer ${accessToken}` }),
      ...(typeof rest.body === 'string' && { 'Content-Type': 'application/json; charset=utf-8' }),
    },
  };
}
