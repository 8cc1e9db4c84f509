/*
 * Draws the sheet that lists a version's highlights between a headline and a button to acknowledge
 * them. It keeps no state and closes nothing itself: both ways out, the button and a link in a
 * highlight, go to the callbacks that the caller passes. The news props also feed the text
 * helpers, which word the headline and the line above it.
 */
import { useText } from '#l10n/use-text.tsx';
import { type DeepLink, parseDeepLink } from '#services/deep-link.ts';
import { useType } from '#ui/controls/use-type.ts';
import { PrimaryButton } from '#ui/sheets/sheet-controls.tsx';
import { ReleaseHighlightRow } from './highlight-row.tsx';
import styles from './news.module.css';
import { type News, newInText, whatsNewHeadline } from './news-texts.ts';

interface WhatsNewActions {
  readonly onAcknowledge: () => void;
  readonly onOpenLink: (link: DeepLink) => void;
}

/** What a version brought, in one short look. */
export function WhatsNewSheet(props: News & WhatsNewActions) {
  const { highlights, onAcknowledge, onOpenLink } = props;
  const text = useText();
  const type = useType();
  // Highlights hand over their link as plain text, so it is parsed on tap. Text that gives no link
  // is ignored, and the sheet stays as it is.
  const open = (address: string) => {
    const link = parseDeepLink(address);
    if (link) onOpenLink(link);
  };
  return (
    <div className={styles.sheet} data-testid="whats-new">
      <p className={styles.eyebrow} style={type.plain(12, { weight: 600, em: 0.06 })}>
        <bdi>{newInText(text, props)}</bdi>
      </p>
      <h2 className={styles.headline} style={type.display(22, { weight: 700, height: 1.35 })}>
        {whatsNewHeadline(text, props)}
      </h2>
      {highlights.map((highlight) => (
        <ReleaseHighlightRow key={highlight.title} highlight={highlight} onOpen={open} />
      ))}
      <div className={styles.foot}>
        <PrimaryButton
          label={text('acknowledgeGotIt')}
          testId="whats-new-got-it"
          onTap={onAcknowledge}
        />
      </div>
      <p className={styles.findAgain} style={type.plain(12, { height: 1.5 })}>
        {text('releaseNotesFindAgain')}
      </p>
    </div>
  );
}
