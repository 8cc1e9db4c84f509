import { randomUUID } from 'node:crypto';
import { readFile } from 'node:fs/promises';
import { onTestFinished } from 'vitest';
import { ValueNotifier } from '#base/notifier.ts';
import { castOn } from '../stores.fixture.ts';
import { syncedDevices } from '../sync/synced-devices.fixture.ts';
import { createConfidantMembers } from './confidant-members.ts';
import type { NewQuestion } from './enqueue-question.ts';
import { SuggestionLibrary } from './suggestion-library.ts';

const assets = new URL('../../../assets/packs/ask/v1/', import.meta.url);
const library = new SuggestionLibrary((locale) =>
  readFile(new URL(`${locale}.json`, assets), 'utf8'),
);

export const sign = castOn(3);

/** Devices on which somebody keeps a sign and asks about it. */
export function askingDevices() {
  const { backend, device } = syncedDevices();
  const turn = (name: string, value: string) => {
    (backend.switches[name] as { value: string }).value = value;
  };
  turn('answerTime', 'atOnce');
  const openPage = (path: string, init?: RequestInit) =>
    backend.answer(new Request(`https://api.example/standin${path}`, init))!;

  /** Lets the next question be refused, or with `all` each; nothing ends that. */
  async function refuse(status?: number, code = '', all = false): Promise<void> {
    const body = new URLSearchParams({
      status: String(status ?? ''),
      code,
      ...(all && { all: '' }),
    });
    await openPage('/refuse-questions', { method: 'POST', body });
  }

  /** What the service has of questions, as it shows it itself. */
  const standInPage = async () => (await openPage('')).text();

  async function asker(name = 'lin') {
    const own = await device();
    await own.signIn(name);
    // Made outside of start, so a network that a test has switched off is still off after a
    // restart.
    const network = { isThere: new ValueNotifier(true) };
    const start = () => {
      const { sync, client, session } = own.members;
      const platform = { ...own.platform, network };
      const needs = { sync, library };
      return createConfidantMembers(own.stores, platform, { client, session }, needs).confidant;
    };
    let confidant = start();
    // Looks up the variable only when the test ends, and so stops the client of the last restart,
    // not the first one.
    onTestFinished(() => confidant.stop());

    async function ask(question: string, asked: Partial<NewQuestion> = {}): Promise<string> {
      const { id } = await confidant.enqueueQuestion({
        conversationId: await confidant.ensureConversation(sign.id),
        question,
        languageTag: 'en',
        clientMessageId: randomUUID(),
        contextFlags: { hasNote: false, hasPhotos: false },
        tappedAtMs: 0,
        ...asked,
      });
      return id;
    }

    /** What the conversation shows. */
    async function messages() {
      const watched = confidant.messagesWatch(await confidant.ensureConversation(sign.id));
      // Reads the stored messages anew, as the value may still be the empty list that a watch
      // begins with.
      await watched.refresh();
      return watched.value;
    }

    return {
      ...own,
      network,
      // A getter, because restart puts another client in its place; a test that keeps the old one
      // in a variable goes on with a stopped client.
      get confidant() {
        return confidant;
      },
      ask,
      messages,
      stateOf: async (id: string) => (await messages()).find((message) => message.id === id)?.state,
      /** All sends and answers have come to their end. */
      settled: async () => {
        // The pass comes first because its end sets off the sending of pending questions, which
        // drain then waits for.
        await own.pass();
        await confidant.drain();
      },
      /** Moves the device's clock. */
      later(ms: number) {
        const { store } = own.stores.readings.repository;
        const { now } = store;
        // Wraps the clock that is there, so calls add up: later(1000) and then later(500) put it
        // 1,500 ms ahead.
        Object.assign(store, { now: () => now() + ms });
      },
      /** As if the app had been closed and opened. */
      restart() {
        // Stopping takes the client's job handlers off the sync, so it has to come before the new
        // client puts its own there.
        confidant.stop();
        confidant = start();
        return confidant;
      },
    };
  }

  return { backend, turn, refuse, standInPage, asker };
}
