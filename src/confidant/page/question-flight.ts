import { pause } from '#base/pause.ts';
import type { LocaleName } from '#l10n/locales.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { launchMs } from '../turn/suggestion-launch.ts';
import type { TappedSuggestion } from '../turn/turn-deeds.ts';
import type { AskPage } from './ask-page.ts';
import { sendQuestion } from './send-question.ts';
import { showQuestion, untilRead } from './show-question.ts';
import { countTapped } from './suggestion-counts.ts';

/** Asks what was tapped. For those who may ask at once, its text flies to where the question stands. */
export async function askSuggestion(
  page: AskPage,
  localeName: LocaleName,
  { pick, suggestions }: TappedSuggestion,
): Promise<void> {
  const text = suggestions[pick.index];
  if (text === undefined || page.isSending.value || page.launch.value) return;
  const { services, client } = page;
  countTapped(services.touchpointStats, pick.kind);
  services.sound.selectionHaptic();

  const { isAllowed } = client.access.value;
  const forgetDraft = isAllowed ? keepAsDraft(page, text) : undefined;
  const flies = isAllowed && !prefersReducedMotion();
  const startedAtMs = services.platform.clock.now();
  if (flies) page.launch.value = { pick, suggestions, startedAtMs, questionId: undefined };
  const landed = pause(flies ? launchMs : 0);
  try {
    const questionId = await sendQuestion(page, localeName, { text, pick });
    if (questionId === undefined) return forgetDraft?.();
    if (page.launch.value) page.launch.value = { ...page.launch.value, questionId };
    void showQuestion(page, questionId);
    await landed;
    await untilRead(page);
  } finally {
    page.launch.value = undefined;
  }
}

/**
 * Until the question is stored, the app might be closed: then it is found in the field. The call that
 * comes back takes it out again, where it isn't stored after all.
 */
function keepAsDraft({ client, field, sign }: AskPage, text: string) {
  const isFree = () => field.text.value === '';
  if (!isFree()) return undefined;
  client.putDraft(sign.id, { text });
  void client.flushDrafts();
  return () => {
    if (isFree()) void client.clearDraft(sign.id).catch(() => {});
  };
}
