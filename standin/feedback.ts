/*
 * Takes in feedback with its images, lists it on a page where it can be answered, and hands the
 * answers back to the app. Messages live in a kept value, newest first, while their images lie in
 * a folder named after the message id. An answer typed on the page is stored on the message
 * itself, and repliesFor finds it there when the app asks.
 */
import { randomUUID } from 'node:crypto';
import { mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { type JsonObject, objectInText, textOf } from '../src/base/json.ts';
import {
  type ApiRequest,
  type ApiService,
  type BackendGround,
  Refusal,
} from './ground/api-service.ts';
import { whoAsks } from './ground/bearer.ts';
import { backToPage, escaped } from './ground/standin-page.ts';
import { switchOf } from './ground/switch.ts';

interface Message {
  readonly id: string;
  /**
   * Tells a resent message from a new one; see take.
   */
  readonly clientOpId: string;
  /**
   * Lets someone without an account fetch the reply to this message.
   */
  readonly replyToken: string;
  readonly personId: string | undefined;
  readonly payload: JsonObject;
  /**
   * The files are named by place from 0, so 3 images are 0.jpg, 1.jpg and 2.jpg.
   */
  readonly images: number;
  reply?: string;
  repliedAt?: number;
}

/**
 * The id is a number and the reply a list, where real replies have strings for both.
 */
const damagedReply = { id: 7, reply: ['Somebody', 'wrote', 'this', 'in', 'a', 'hurry'] };

/**
 * The content type has to be passed along because it holds the boundary that separates the parts
 * of a multipart body.
 */
const formOf = ({ bytes, headers }: ApiRequest): Promise<FormData> =>
  new Response(bytes, {
    headers: { 'content-type': headers.get('content-type') ?? '' },
  }).formData();

/** Takes what people write to the makers, shows it, and sends them what is answered. */
export function feedback(ground: BackendGround): ApiService {
  const { clock, people, folder } = ground;
  const kept = ground.keep<Message[]>('feedback', []);
  const feedbackIs = switchOf('taken', 'refused', 'overTheDailyLimit');
  const repliesAre = switchOf('whole', 'oneDamaged');
  const folderOf = (id: string) => join(folder, 'feedback', id);

  // No authorization header means a guest, whose messages are kept without a person.
  const personIdOf = (request: ApiRequest): string | undefined =>
    request.headers.has('authorization') ? whoAsks(people, request).id : undefined;

  async function take(request: ApiRequest): Promise<Response> {
    if (feedbackIs.value === 'refused') throw new Refusal(400, 'bad_request');
    if (feedbackIs.value === 'overTheDailyLimit') throw new Refusal(429, 'rate_limited');
    const personId = personIdOf(request);
    const form = await formOf(request);
    const payload = objectInText(form.get('payload')) ?? {};
    const clientOpId = textOf(payload.clientOpId);
    const replyToken = textOf(payload.replyToken);
    if (!clientOpId || !replyToken || !textOf(payload.text)) throw new Refusal(400, 'bad_request');
    const known = kept.value.find((message) => message.clientOpId === clientOpId);
    // A resend gets the id of the first message and the same 201, and its images are not written
    // again.
    if (known) return Response.json({ id: known.id }, { status: 201 });
    const id = randomUUID();
    const images = [...form].flatMap(([name, file]) =>
      name.startsWith('image') && file instanceof Blob ? file : [],
    );
    mkdirSync(folderOf(id), { recursive: true });
    // The files are written before the message is added below, so a message on the page already
    // has its pictures on disk.
    for (const [place, image] of images.entries())
      writeFileSync(join(folderOf(id), `${place}.jpg`), new Uint8Array(await image.arrayBuffer()));
    const message = { id, clientOpId, replyToken, personId, payload, images: images.length };
    kept.change((messages) => messages.unshift(message));
    return Response.json({ id }, { status: 201 });
  }

  function repliesFor(request: ApiRequest) {
    const personId = personIdOf(request);
    // A missing parameter is null, which becomes 0, so every reply to the person's messages counts
    // as new.
    const since = Number(request.url.searchParams.get('since'));
    const tokens = request.headers.get('x-tessavel-reply-tokens')?.split(',') ?? [];
    // A matching token brings its reply whatever since says; the time limit applies to messages
    // found by account. The check for undefined matters: without it, a guest would match the
    // messages of all other guests, as undefined equals undefined.
    const replies = kept.value
      .filter(
        ({ repliedAt, replyToken, ...message }) =>
          repliedAt !== undefined &&
          (tokens.includes(replyToken) ||
            (personId !== undefined && message.personId === personId && repliedAt > since)),
      )
      .map(({ id, reply, repliedAt, payload }) => ({ id, reply, repliedAt, text: payload.text }));
    return { replies: repliesAre.value === 'whole' ? replies : [damagedReply, ...replies] };
  }

  const messageItem = ({ id, personId, payload, images, reply }: Message): string => {
    const person = personId === undefined ? undefined : people.byId(personId);
    const { text, contact, installId, locale, diag } = payload;
    const facts = [
      person ? `account ${person.displayName ?? person.id}` : 'a guest',
      `device ${String(installId).slice(0, 8)}`,
      `language ${locale}`,
      contact ? `mail ${contact}` : 'no mail address',
      diag ? JSON.stringify(diag) : 'nothing about version and device',
    ];
    const pictures = Array.from(
      { length: images },
      (_, place) => `<img height="160" alt="" src="/standin/feedback/${id}/${place}">`,
    );
    return `<li><blockquote style="white-space:pre-wrap">${escaped(String(text))}</blockquote>
      ${pictures.join(' ')}<p>${escaped(facts.join(' · '))}</p>
      <form method="post" action="/standin/feedback/${id}">
      <textarea name="reply" cols="40" rows="2">${escaped(reply ?? '')}</textarea>
      <button>Answer</button></form></li>`;
  };

  return {
    name: 'feedback',
    switches: { feedbackIs, repliesAre },
    forget(personId) {
      // A list of its own, so that splicing messages below does not upset the loop over it.
      // Messages from guests have no person and stay.
      const own = kept.value.filter((message) => message.personId === personId);
      for (const { id } of own) rmSync(folderOf(id), { recursive: true, force: true });
      kept.change((messages) => {
        for (const message of own) messages.splice(messages.indexOf(message), 1);
      });
    },
    openRoutes: {
      'POST /api/v2/app/feedback': take,
      'GET /api/v2/app/feedback/replies': repliesFor,
      'GET /standin/feedback/:id/:place'({ parts: { id, place } }) {
        const message = kept.value.find((known) => known.id === id);
        // Written as a negated comparison so that a place that is no number is refused too: NaN <
        // 3 is false.
        if (!message || !(Number(place) < message.images)) throw new Refusal(404, 'not_found');
        const file = readFileSync(join(folderOf(message.id), `${Number(place)}.jpg`));
        return new Response(new Uint8Array(file), { headers: { 'content-type': 'image/jpeg' } });
      },
      'POST /standin/feedback/:id'({ parts, bytes }) {
        const reply = new URLSearchParams(new TextDecoder().decode(bytes)).get('reply')?.trim();
        const message = kept.value.find(({ id }) => id === parts.id);
        // A blank answer changes nothing. Answering again replaces the text and renews repliedAt,
        // so the new wording gets past the since of an app that already has the old one.
        if (message && reply)
          kept.change(() => Object.assign(message, { reply, repliedAt: clock.now() }));
        return backToPage();
      },
    },
    panel: () =>
      `<h2>Written to the makers</h2><ul>${kept.value.map(messageItem).join('') || 'Nothing yet'}</ul>`,
  };
}
