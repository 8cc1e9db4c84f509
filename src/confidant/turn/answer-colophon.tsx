/*
 * Draws the foot of an answer: its sources, the helpful toggle, the way to the feedback sheet and
 * a seal. Nothing is stored here; what the reader does goes out through the deeds with the id of
 * the answer, and the new state comes back in the answer itself. The sources are put together from
 * two lists, citations that open and plain labels dated against the day of the answer.
 */
import { Fragment } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import type { Citation, MessageView } from '#store/confidant/message-view.ts';
import { stampTiltRadians } from '#ui/controls/stamp-tilt.ts';
import { useType } from '#ui/controls/use-type.ts';
import { LawSeal } from '../ink/law-seal.tsx';
import { TapRippleText } from '../ink/tap-ripple-text.tsx';
import { TextAction } from '../ink/text-action.tsx';
import styles from './answer.module.css';
import { showAnswerFeedback } from './answer-feedback-sheet.tsx';
import { localReading, sourceLabel } from './asked-days.ts';
import { HelpfulToggle } from './helpful-toggle.tsx';
import type { TurnDeeds } from './turn-deeds.ts';

interface AnswerColophonProps {
  readonly answer: MessageView;
  readonly deeds: TurnDeeds;
}

/** Closes an answer: what it rests on, and what the reader thinks of it. */
export function AnswerColophon({ answer, deeds }: AnswerColophonProps) {
  const text = useText();
  const type = useType();
  // Names the answer to the deeds and also sets the tilt of the seal, so the tilt needs no state
  // of its own.
  const { id } = answer;
  return (
    <div className={styles.colophon} data-testid="ask-colophon">
      <Sources answer={answer} onOpen={deeds.openCitation} />
      <div className={styles.deeds}>
        <HelpfulToggle
          isHelpful={answer.isHelpful}
          onChange={(isHelpful) => deeds.setHelpful(id, isHelpful)}
        />
        <TextAction
          style={type.plain(11.5, { em: 0.06 })}
          leadsOn
          testId="ask-feedback"
          onTap={() =>
            void showAnswerFeedback((category, note) => deeds.report(id, category, note))
          }
        >
          {text('askFeedbackButton')}
        </TextAction>
        <LawSeal tiltRadians={stampTiltRadians(id)} />
      </div>
    </div>
  );
}

interface SourcesProps {
  readonly answer: MessageView;
  readonly onOpen: (citation: Citation) => void;
}

/** Citations first, which open; then what else the answer was given. */
function Sources({ answer, onOpen }: SourcesProps) {
  const text = useText();
  const type = useType();
  const { zone } = useServices().platform;
  // The day from which the age of each source is counted. It is the day of the answer and not
  // today, so "yesterday" stays true when an old answer is read again.
  const answered = localReading(zone, answer.createdAtMs);
  // The key joins hexagram and line, so two lines of one hexagram, such as "54 1" and "54 2", stay
  // apart.
  const citations = answer.citations.map((citation) => ({
    opens: true,
    key: `${citation.hexagram} ${citation.line}`,
    words: <TapRippleText onTap={() => onOpen(citation)}>{citation.title}</TapRippleText>,
  }));
  // These have nothing to open, so their words are a bare string without a tap target.
  const given = answer.sources.map(({ kind, atMs }) => ({
    opens: false,
    key: `${kind} ${atMs}`,
    words: sourceLabel(text, kind, { written: localReading(zone, atMs), answered }),
  }));
  // Each source but the last carries its dot within its own span, tied on by a no-break space;
  // three sources have two dots. The plain space between the spans is where a line may break, so a
  // dot stays with the source before it.
  const all = [...citations, ...given];
  // Without this the caption would stand there with nothing after it.
  if (all.length === 0) return null;
  return (
    <div className={styles.sources}>
      <span className={styles.caption} style={type.plain(11)}>
        {text('askCitationSource')}
      </span>
      <p
        className={styles.sourceList}
        style={type.plain(11.5, { height: 1.5, em: 0.06 })}
        data-testid="ask-colophon-sources"
      >
        {all.map(({ key, words, opens }, place) => (
          <Fragment key={key}>
            {place > 0 && ' '}
            <span className={opens ? styles.opening : undefined}>
              <bdi>{words}</bdi>
              {place < all.length - 1 && <span className={styles.between}>{'\u00A0·'}</span>}
            </span>
          </Fragment>
        ))}
      </p>
    </div>
  );
}
