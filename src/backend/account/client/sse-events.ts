import { type JsonObject, objectInText } from '#base/json.ts';

export interface SseEvent {
  readonly event: string;
  readonly data: JsonObject;
}

const lineEnd = /\r\n|\r|\n/;

/** The lines of a text that comes in pieces, an unfinished last one included. */
async function* linesOf(pieces: AsyncIterable<Uint8Array<ArrayBuffer>>): AsyncGenerator<string> {
  const decoder = new TextDecoder('utf-8', { fatal: true });
  let rest = '';
  for await (const piece of pieces) {
    rest += decoder.decode(piece, { stream: true });
    // A carriage return at the end may be half of a line's end.
    for (let end = lineEnd.exec(rest); end; end = lineEnd.exec(rest)) {
      const next = end.index + end[0].length;
      if (end[0] === '\r' && next === rest.length) break;
      yield rest.slice(0, end.index);
      rest = rest.slice(next);
    }
  }
  decoder.decode();
  if (rest.endsWith('\r')) yield rest.slice(0, -1);
}

/** The events that carry an object; others, and one that is cut off, are passed over. */
export async function* sseEventsIn(
  pieces: AsyncIterable<Uint8Array<ArrayBuffer>>,
): AsyncGenerator<SseEvent, void> {
  let event = 'message';
  let data: string[] = [];
  for await (const line of linesOf(pieces)) {
    if (line.startsWith('event:')) event = line.slice('event:'.length).trim();
    if (line.startsWith('data:')) data.push(line.slice('data:'.length).trimStart());
    if (line !== '') continue;
    const value = objectInText(data.join('\n'));
    if (value) yield { event, data: value };
    event = 'message';
    data = [];
  }
}
