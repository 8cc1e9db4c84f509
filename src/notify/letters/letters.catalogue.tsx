/*
 * Puts made-up letters into the app's real inbox service from a catalogue page, so that the
 * letterbox can be looked at with content. A tap builds plain message values from the time of the
 * last render and posts them one after another through inbox.post. The unread count above the
 * buttons comes from the same inbox's badge. Two more buttons lead to the inbox route and to the
 * feedback sheet.
 */
import { msPerDay } from '#calendar/clock-reading.ts';
import { showFeedbackSheet } from '#services/feedback-sheet.ts';
import { openRoute } from '#services/routes.ts';
import { useServices } from '#services/use-services.ts';
import type { InboxMessage } from '#store/inbox/inbox-message.ts';
import { releaseLetterId } from '#store/inbox/manifest-letters.ts';
import { replyLetter } from '#store/inbox/reply-letter.ts';
import { termLetter } from '#store/inbox/term-letter.ts';
import { SampleButton, Samples } from '#ui/catalogue/sample.tsx';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { useValue } from '#ui/use-value.ts';

/**
 * Serves as the question in the single sample reply and in each of the 40 or 200 generated ones.
 */
const longQuestion =
  'I cast a card in the Rat hour, at half past eleven, and the Daybook has it under the next day. Is that how it should be, or did I set something wrong?';
/**
 * The double line break makes two paragraphs, so a letter view has to deal with a break inside the
 * reply.
 */
const longReply =
  'That is how it should be: in the old count a day begins with the Rat hour, at eleven in the evening.\n\nIf you would rather have it begin at midnight, there is a switch in Settings › Calendar.';

/** One of every kind, as they lie in a letterbox after a few weeks. */
const madeUpLetters = (nowMs: number): readonly InboxMessage[] => [
  replyLetter(
    { id: 'sample', text: longQuestion, reply: longReply, repliedAtMs: nowMs },
    'Antwort',
  ),
  {
    id: 'sample-outage',
    kind: 'system',
    title: 'The backend rests tonight, and everything that you cast meanwhile stays here',
    body: 'Between two and three, records aren’t synced. They follow by themselves.',
    dateMs: nowMs - msPerDay,
    deepLink: 'tessavel://day',
    important: true,
    read: false,
  },
  termLetter(
    { solarYear: 2026, number: 22 },
    { title: 'Winter Solstice', body: 'The longest night.', dateMs: nowMs - 9 * msPerDay },
  ),
  {
    id: releaseLetterId('0.1.0'),
    kind: 'release',
    title: '0.1.0 · Turn the dial',
    body: 'Turn the dial\nUntil it feels right.',
    dateMs: nowMs - 20 * msPerDay,
    important: false,
    read: true,
  },
];

function LetterSamples() {
  const { inbox, platform } = useServices();
  const { unreadCount } = useValue(inbox.badge);
  // Read while rendering, not on the tap: letters put in by one tap share this moment, and the
  // older samples count back from it by 1, 9 and 20 days.
  const nowMs = platform.clock.now();
  // Waits for each post before the next begins, so letters go in by their order in the list. If
  // one fails, those after it aren't posted.
  const putIn = async (letters: readonly InboxMessage[]) => {
    for (const letter of letters) await inbox.post(letter);
  };
  // Each reply is a millisecond older than the one before, which gives them distinct dates: of 40,
  // the first has nowMs and the last nowMs - 39. The ids run from many-0 and are the same on each
  // tap, so the 200 include the ids of the 40.
  const repliesOf = (count: number) =>
    Array.from({ length: count }, (_, place) =>
      replyLetter(
        { id: `many-${place}`, text: longQuestion, reply: longReply, repliedAtMs: nowMs - place },
        'Reply',
      ),
    );
  return (
    <main>
      <Samples title="Letters" note={`${unreadCount} unread`}>
        <SampleButton testId="letters-each" onTap={() => void putIn(madeUpLetters(nowMs))}>
          One of each
        </SampleButton>
        {[40, 200].map((count) => (
          <SampleButton
            key={count}
            testId={`letters-${count}`}
            onTap={() => void putIn(repliesOf(count))}
          >
            {`${count} replies`}
          </SampleButton>
        ))}
        <SampleButton onTap={() => void openRoute('inbox', {})}>Letterbox</SampleButton>
        <SampleButton onTap={() => void showFeedbackSheet()}>Feedback</SampleButton>
      </Samples>
    </main>
  );
}

export default {
  id: 'letters',
  title: 'Letters',
  Component: LetterSamples,
} satisfies CataloguePage;
