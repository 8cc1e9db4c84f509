/*
 * Mounts the feedback form in a real browser without any visible sheet and checks what happens to
 * half-written messages. A component that renders nothing hands the hook's latest result to a
 * shared variable, which the helpers poll until React has rendered. Leaving and opening again are
 * an unmount and a new root, so what survives between them comes from the form's own module and
 * the preferences.
 */
import { createRoot } from 'react-dom/client';
import { expect, test } from 'vitest';
import type { FeedbackSubmitStatus } from '#backend/feedback/feedback-service.ts';
import { memoryPreferences } from '#platform/memory-preferences.ts';
import type { AppServices } from '#services/services.ts';
import { ServicesContext } from '#services/use-services.ts';
import { type FeedbackForm, useFeedbackForm } from './use-feedback-form.ts';

/**
 * Replaced on each render. Its functions see the entry of their own render, so read it anew after
 * a change.
 */
let form: FeedbackForm | undefined;

function Sheet() {
  form = useFeedbackForm(() => {});
  return null;
}

async function open(services: unknown) {
  // Cleared first, or the poll below would be content with the form of an earlier sheet.
  form = undefined;
  const root = createRoot(document.createElement('div'));
  root.render(
    <ServicesContext value={services as AppServices}>
      <Sheet />
    </ServicesContext>,
  );
  await expect.poll(() => form).toBeDefined();
  return () => root.unmount();
}

async function write(words: string) {
  form!.write(words);
  // Without this wait, a send() right after would still see the old text and could refuse to
  // start.
  await expect.poll(() => form!.text).toBe(words);
}

/**
 * Has no accountId, so what is written belongs to a guest.
 */
const somebody = () => ({
  account: { state: {} },
  settings: { erasable: memoryPreferences() },
});

test('a refused message takes no place from one that was begun after it', async () => {
  let answer = (_: FeedbackSubmitStatus) => {};
  const submit = () =>
    new Promise<FeedbackSubmitStatus>((resolve) => {
      answer = resolve;
    });
  const services = { ...somebody(), feedback: { submit } };

  const leaveFirst = await open(services);
  await write('first');
  // Runs up to the call of submit before it returns, so answer already settles this message when
  // the second sheet opens.
  const sending = form!.send();
  leaveFirst();
  const leaveSecond = await open(services);
  await write('second');
  leaveSecond();
  answer('rateLimited');
  await sending;
  await open(services);
  expect(form!.text).toBe('second');
});

test('a picture that is read while a cancelled sheet leaves brings nothing back', async () => {
  const canvas = new OffscreenCanvas(8, 8);
  canvas.getContext('2d')!.fillRect(0, 0, 8, 8);
  const picture = await canvas.convertToBlob();
  const pictures = { choose: async () => [picture] };
  const services = { ...somebody(), platform: { pictures } };

  // This sheet is never unmounted: the form still counts as there, and only the count of cancels
  // can stop the picture.
  await open(services);
  await write('cancelled');
  const adding = form!.addImages();
  form!.discard();
  await adding;
  await open(services);
  expect(form!.text).toBe('');
});

test('what was half written waits for its writer, and a guest’s goes on with who signs in', async () => {
  const settings = { erasable: memoryPreferences() };
  const as = (accountId?: string) => ({ settings, account: { accountId, state: {} } });
  const begunBy = async (accountId?: string) => {
    const leave = await open(as(accountId));
    const { text } = form!;
    leave();
    return text;
  };
  for (const name of ['lin', 'wu']) {
    const leave = await open(as(name));
    await write(`of ${name}`);
    leave();
  }
  await open(as());
  await write('of a guest');
  // Lin and Wu have drafts of their own, so the guest's is left alone. Mei has none and takes it
  // over, after which the guest starts empty.
  expect(await begunBy('lin')).toBe('of lin');
  expect(await begunBy('wu')).toBe('of wu');
  expect(await begunBy('mei')).toBe('of a guest');
  expect(await begunBy()).toBe('');
});
