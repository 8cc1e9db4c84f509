/*
 * Shows a page for each provider with a few names, each a link back to the app with a code of its
 * own. A Google code is exchanged at the token route for an id token, which googleIdentity turns
 * into a sign-in method; a WeChat code goes to wechatIdentity directly. Codes and id tokens wait
 * in two maps in memory and are removed when first taken.
 */
import { createHash } from 'node:crypto';
import { type ApiRequest, Refusal } from '../ground/api-service.ts';
import { escaped } from '../ground/standin-page.ts';
import { randomToken, type SignInMethod } from './people.ts';

type Provider = 'google' | 'wechat';

interface Grant {
  readonly method: SignInMethod;
  readonly challenge: string;
}

const names: Readonly<Record<Provider, string>> = { google: 'Google', wechat: '微信' };
const people = ['lin', 'maria', 'wei'];

/**
 * Google people have an address, so they can match accounts that use the same one. WeChat people
 * have none and so bring no candidates.
 */
const methodOf = (provider: Provider, name: string): SignInMethod => ({
  provider,
  subject: name,
  ...(provider === 'google' && { email: `${name}@example.com` }),
});

/** Plays the windows of other services, in which people say who they are there. */
export function providerPages() {
  const codes = new Map<string, Grant>();
  const identities = new Map<string, SignInMethod>();

  function take(code: string): Grant {
    const grant = codes.get(code);
    // A code that was used and one that never existed get the same answer.
    if (!grant) throw new Refusal(400, 'proof_replayed');
    codes.delete(code);
    return grant;
  }

  /** The page itself: each name leads back to the app with a code. */
  const page = (provider: Provider) => (request: ApiRequest) => {
    const { searchParams } = request.url;
    const back = new URL(searchParams.get('redirect_uri') ?? '', request.url);
    // Codes are handed only to pages of the same origin as this one.
    if (back.origin !== request.url.origin) throw new Refusal(400, 'bad_request');
    const links = people.map((name) => {
      const code = randomToken();
      const challenge = searchParams.get('code_challenge') ?? '';
      // The identity is tied to the code while the page is made, so the link needn't say who was
      // chosen.
      codes.set(code, { method: methodOf(provider, name), challenge });
      // A copy for each link, because setting parameters changes the URL in place. Parameters that
      // redirect_uri already had are kept.
      const target = new URL(back);
      target.searchParams.set('code', code);
      target.searchParams.set('state', searchParams.get('state') ?? '');
      return `<p><a href="${escaped(target.href)}">${name}</a></p>`;
    });
    // Cancelling leads back as well, with the state but with an error in place of a code.
    const refusal = new URL(back);
    refusal.searchParams.set('error', 'access_denied');
    refusal.searchParams.set('state', searchParams.get('state') ?? '');
    const html = `<!doctype html><html lang="en"><meta charset="utf-8">
<meta name="viewport" content="width=device-width"><title>${names[provider]}</title>
<style>:root { color-scheme: light dark } body { font: 1.25rem/2 system-ui; padding: 2rem }</style>
<h1>${names[provider]}</h1>${links.join('')}<p><a href="${escaped(refusal.href)}">Cancel</a></p></html>`;
    return new Response(html, { headers: { 'content-type': 'text/html; charset=utf-8' } });
  };

  return {
    routes: {
      'GET /standin/google': page('google'),
      'GET /standin/wechat': page('wechat'),
      /** A code becomes an identity only for the app that asked for it. */
      'POST /standin/google/token'({ bytes }: ApiRequest) {
        const form = new URLSearchParams(new TextDecoder().decode(bytes));
        // The code is taken before the verifier is looked at, so a failed exchange uses it up too.
        const { method, challenge } = take(form.get('code') ?? '');
        const verifier = form.get('code_verifier') ?? '';
        // This is PKCE with S256: the challenge has to equal the base64url form of the verifier's
        // SHA-256 digest.
        const shown = createHash('sha256').update(verifier).digest('base64url');
        if (shown !== challenge) throw new Refusal(400, 'invalid_grant');
        const token = randomToken();
        identities.set(token, method);
        return { id_token: token };
      },
    },
    googleIdentity(token: unknown): SignInMethod {
      const method = identities.get(String(token));
      if (!method) throw new Refusal(400, 'invalid_token');
      identities.delete(String(token));
      return method;
    },
    // The challenge plays no part here; the caller compares its own state before it asks.
    wechatIdentity: (code: unknown): SignInMethod => take(String(code)).method,
  };
}
