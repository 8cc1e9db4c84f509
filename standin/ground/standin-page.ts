/*
 * Builds the HTML page on which the backend is looked at and changed, out of the services' own
 * panels and one line for each switch. The page has no script: switches are links with a query
 * that the backend reads before it builds the page anew, and services can use forms that lead back
 * here.
 */
import type { ApiService } from './api-service.ts';
import type { Switch } from './switch.ts';

/**
 * Quotes are replaced as well, because the text also stands inside attributes: an ampersand
 * becomes &#38;.
 */
export const escaped = (text: string): string =>
  text.replace(/[&<>"']/g, (character) => `&#${character.charCodeAt(0)};`);

/** A button that asks something of a service and comes back to the page. */
export const formButton = (path: string, id: string, label: string): string =>
  `<form method="post" action="${path}"><button name="id" value="${escaped(id)}">${escaped(label)}</button></form>`;

/**
 * 303 makes the browser fetch the page with GET, so loading it again doesn't repeat the POST.
 */
export const backToPage = (): Response =>
  new Response(null, { status: 303, headers: { location: '/standin' } });

const switchLine = ([name, { options, value }]: [string, Switch]): string => {
  const links = options.map((option) =>
    option === value
      ? `<strong>${option}</strong>`
      : `<a href="/standin?${name}=${option}">${option}</a>`,
  );
  return `<li>${name}: ${links.join(' · ')}</li>`;
};

const style = `body { font: 1rem/1.6 system-ui; max-width: 48rem; margin: auto; padding: 1rem }
a, button { display: inline-block; min-height: 1.75rem } form { display: inline }
:root { color-scheme: light dark }`;

/** What the backend knows and how it behaves, on one page to look at and to change. */
export function standInPage(
  services: readonly ApiService[],
  switches: Readonly<Record<string, Switch>>,
): Response {
  // Asked anew for each page, so panels show the present state.
  const panels = services.map(({ panel }) => panel?.() ?? '').join('');
  const html = `<!doctype html><html lang="en"><meta charset="utf-8">
<meta name="viewport" content="width=device-width"><title>Stand-in backend</title>
<style>${style}</style><h1>Stand-in backend</h1>${panels}
<h2>Switches</h2><ul>${Object.entries(switches).map(switchLine).join('')}</ul></html>`;
  return new Response(html, { headers: { 'content-type': 'text/html; charset=utf-8' } });
}
