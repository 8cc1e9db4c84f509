/*
 * Lays out the page of one term challenge, with the phase deciding which parts appear. Before the
 * term there are the seal and the pentads, during it a link for casting is added, and afterwards a
 * short closing section stands in for them. The parts take the same props and read what they need
 * from the one progress object. The landing of the seal is passed up through onSealLands, as
 * nothing is stored here.
 */
import { useAtlasPack } from '#atlas/entry/use-atlas-pack.ts';
import { logFeatureUse } from '#base/usage-log.ts';
import { type TermChallengeProgress, totalSeals } from '#days/term-challenge-progress.ts';
import { useText } from '#l10n/use-text.tsx';
import { pentadNames } from '#l10n/words/pentads.ts';
import { openRoute } from '#services/routes.ts';
import { FittedText } from '#ui/controls/fitted-text.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { AdaptiveSplit } from '#ui/layout/adaptive-split.tsx';
import { useIsWideLandscapeView } from '#ui/layout/use-device-layout.tsx';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { BackChevron, ForwardChevron } from '#ui/text/chevrons.tsx';
import { useGoCasting } from '../use-go-casting.ts';
import styles from './challenge.module.css';
import { challengeTermName, sealCountText, termChallengeStatusLine } from './challenge-texts.ts';
import { PentadRow } from './pentad-row.tsx';
import { TermSeal } from './term-seal.tsx';

/**
 * Shared by the page and its sections, so that the props can be spread into each unchanged.
 */
interface ChallengeViewProps {
  readonly progress: TermChallengeProgress;
  /** The seal hasn't come down on this page before. */
  readonly fresh: boolean;
  /**
   * Called when the stamp starts to come down, not when the page opens; the page then remembers
   * that it was seen.
   */
  readonly onSealLands: () => void;
}

/** The seal with the pentads below it, or beside it where there is room. */
export function ChallengeView(props: ChallengeViewProps) {
  const { phase } = props.progress;
  const isWide = useIsWideLandscapeView();
  // The parts are made once, before the layout is chosen, so the narrow and the wide page can't
  // differ in what they show.
  const lead = phase === 'over' ? <TermPassed {...props} /> : <Standing {...props} />;
  // False when the term is over, which React renders as nothing; the same goes for the link to
  // casting outside the active phase.
  const pentads = phase !== 'over' && <Pentads {...props} />;
  const cast = phase === 'active' && <CastToday />;
  const header = <Header {...props} />;
  // The narrow page is a single column under the header. In the wide one the header moves to the
  // second side, above the pentads, and the link to casting stays under the seal.
  if (!isWide)
    return (
      <div className={styles.page}>
        {header}
        <div className={styles.column}>
          {lead}
          {pentads}
          {cast}
        </div>
      </div>
    );
  return (
    <div className={styles.wide}>
      <AdaptiveSplit
        kind="object"
        first={
          <div className={styles.lead}>
            {lead}
            {cast}
          </div>
        }
        second={
          <div className={styles.beside}>
            {header}
            {pentads}
          </div>
        }
      />
    </div>
  );
}

function Header({ progress }: ChallengeViewProps) {
  const text = useText();
  const type = useType();
  // There may be no layer around the page, and then a tap on the back button does nothing.
  const layer = useLayer();
  return (
    <header className={styles.header}>
      <Pressable
        data-back
        className={styles.back}
        style={type.plain(15)}
        onTap={() => layer?.dismiss()}
      >
        <BackChevron /> {text('backAction')}
      </Pressable>
      <h1 className={styles.title} style={type.display(17, { height: 1.3 })}>
        <FittedText lines={4} wholeWords>
          {text('fifteenDaysOfTerm', { term: challengeTermName(text, progress.challenge) })}
        </FittedText>
      </h1>
    </header>
  );
}

/** The seal, or the place where it will stand, and what is still to do for it. */
function Standing({ progress, fresh, onSealLands }: ChallengeViewProps) {
  const text = useText();
  const type = useType();
  const { challenge, phase, completedAtMs } = progress;
  const term = challengeTermName(text, challenge);
  // Completion alone isn't enough: the notice and the total below belong to the running term.
  const isSealed = phase === 'active' && completedAtMs !== undefined;
  // termChallengeStatusLine would join the notice and the number of seals in one line. Here the
  // notice is large and the total has a smaller paragraph of its own, so for the active phase the
  // texts are chosen separately. The shared line serves the days before the term, since a term
  // that is over gets TermPassed instead.
  const status =
    phase !== 'active'
      ? termChallengeStatusLine(text, progress)
      : isSealed
        ? text('sealCompletedNotice', { sealSubject: term })
        : sealCountText(text, progress);
  // Of the places that show a seal, this one alone asks for presses, and its stamp waits longer
  // than the one on the card, 460 ms against 200.
  return (
    <section className={styles.standing}>
      <TermSeal
        progress={progress}
        size={96}
        fresh={fresh}
        presses
        delayMs={460}
        onStampStart={onSealLands}
      />
      <p
        className={styles.status}
        style={type.display(22, { height: 1.3 })}
        data-testid="term-challenge-status"
      >
        {status}
      </p>
      {isSealed && (
        <p className={styles.total} style={type.plain(12.5, { height: 1.5 })}>
          {text('sealsStampedCount', { sealCount: totalSeals(progress) })}
        </p>
      )}
      <p
        className={styles.rule}
        style={type.plain(13, { height: 1.7 })}
        data-testid="term-challenge-rule"
      >
        {text('sealTermRule', { term })}
      </p>
    </section>
  );
}

/**
 * Lists the pentads of the term in order, adding the gloss of each from the atlas pack.
 */
function Pentads({ progress }: ChallengeViewProps) {
  const text = useText();
  const type = useType();
  const pack = useAtlasPack();
  const { term, pentads } = progress;
  // The pack can be undefined, and then the entry and each gloss are too; the rows still appear,
  // just without that paragraph.
  const entry = pack?.terms.find(({ name }) => name === term.name);
  return (
    <section>
      <h2 className={styles.heading} style={type.plain(11.5, { height: 1.5 })}>
        {text('threePentads')}
      </h2>
      <ol className={styles.pentads}>
        {pentads.map(({ startMs }, place) => {
          const name = pentadNames[term.index]![place];
          // Matched by name and not by place, so the order of pentads in the pack doesn't matter.
          // A name without a match gives no gloss.
          const gloss = entry?.pentads.find((pentad) => pentad.name === name)?.gloss;
          return <PentadRow key={startMs} {...{ progress, place, gloss }} />;
        })}
      </ol>
    </section>
  );
}

/**
 * Offered in the active phase only, when ChallengeView includes it.
 */
function CastToday() {
  const text = useText();
  const type = useType();
  const goCasting = useGoCasting();
  return (
    <Pressable
      className={styles.link}
      style={type.plain(13.5)}
      testId="term-challenge-cast"
      onTap={() => {
        // Logged before leaving for the cast, so the use is counted whatever becomes of the cast.
        logFeatureUse('term_challenge', 'cast_today');
        goCasting();
      }}
    >
      {text('dailyCastToday')} <ForwardChevron />
    </Pressable>
  );
}

/**
 * Shows the seal only if it was earned, as an empty frame would promise what can no longer be had.
 * The seal gets neither fresh nor onStampStart, so it stands there without coming down and marks
 * nothing as seen.
 */
function TermPassed({ progress }: ChallengeViewProps) {
  const text = useText();
  const type = useType();
  return (
    <section className={styles.standing}>
      {progress.completedAtMs !== undefined && <TermSeal progress={progress} size={96} />}
      <p
        className={styles.status}
        style={type.display(19, { height: 1.4 })}
        data-testid="term-challenge-over"
      >
        {termChallengeStatusLine(text, progress)}
      </p>
      <Pressable
        className={styles.link}
        style={type.plain(13.5)}
        testId="term-challenge-seal-record"
        onTap={() => void openRoute('sealCalendar', {})}
      >
        {text('sealRecordTitle')} <ForwardChevron />
      </Pressable>
    </section>
  );
}
