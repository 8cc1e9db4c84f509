import { createRoot } from 'react-dom/client';
import { expect, test } from 'vitest';
import type { FeedbackSubmitStatus } from '#backend/feedback/feedback-service.ts';
import { memoryPreferences } from '#platform/memory-preferences.ts';
import type { AppServices } from '#services/services.ts';
import { ServicesContext } from '#services/use-services.ts';
import { type FeedbackForm, useFeedbackForm } from './use-feedback-form.ts';

let form: FeedbackForm | undefined;

function Sheet() {
  form = useFeedbackForm(() => {});
  return null;
}

test('a refused message takes no place from one that was begun after it', async () => {
  let answer = (_: FeedbackSubmitStatus) => {};
  const submit = () =>
    new Promise<FeedbackSubmitStatus>((resolve) => {
      answer = resolve;
    });
  const services = {
    account: { state: {} },
    feedback: { submit },
    settings: { preferences: memoryPreferences() },
  } as unknown as AppServices;
  const open = async () => {
    form = undefined;
    const root = createRoot(document.createElement('div'));
    root.render(
      <ServicesContext value={services}>
        <Sheet />
      </ServicesContext>,
    );
    await expect.poll(() => form).toBeDefined();
    return () => root.unmount();
  };
  const write = async (words: string) => {
    form!.write(words);
    await expect.poll(() => form!.text).toBe(words);
  };

  const leaveFirst = await open();
  await write('first');
  const sending = form!.send();
  leaveFirst();
  const leaveSecond = await open();
  await write('second');
  leaveSecond();
  answer('rateLimited');
  await sending;
  await open();
  expect(form!.text).toBe('second');
});
