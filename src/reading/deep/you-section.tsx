/*
 * Shows the origin of a sign and the birth data tied to it, or nothing at all when there is no
 * origin line. A sign cast without a natal star, while no birth is saved, offers an invitation to
 * enter one. The natal service is listened to, so saving a birth renders the section again, and a
 * ref remembering the invitation lets the new summary take its place.
 */
import { useRef } from 'react';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { useType } from '#ui/controls/use-type.ts';
import { SwitchingContent } from '#ui/motion/switching-content.tsx';
import { useListenable } from '#ui/use-value.ts';
import { NatalInviteRow } from './natal-invite-row.tsx';
import { natalLineOfSign, natalSummaryLine } from './natal-lines.ts';
import { localizedOriginLine } from './origin-line.ts';
import { Section } from './paper-section.tsx';
import styles from './you-section.module.css';

/** What a personal sign was drawn from, and the birth that it was drawn with. */
export function YouSection({ sign }: { readonly sign: SignResult }) {
  const text = useText();
  const { natal } = useServices();
  // Without this subscription a birth entered through the invitation would not by itself make the
  // section render again.
  useListenable(natal);
  // Lives as long as the mounted section, so the invitation is still known once the saved birth
  // has ended it.
  const wasInvited = useRef(false);
  const originLine = localizedOriginLine(text, sign);
  // Stays below the hooks, since React needs the same hooks in the same order on each render.
  if (!originLine) return null;

  // Compared with undefined, so that a star of value 0 would still count as present.
  const hasStar = sign.input.natalStar !== undefined;
  const isInvited = !hasStar && !natal.entry;
  // With no saved birth the first render sets this to true; after one is entered isInvited turns
  // false, but the ref stays true and the added line appears. If a birth was already saved at
  // mounting, the ref stays false and no such line is shown.
  if (isInvited) wasInvited.current = true;
  const natalLine = natalLineOfSign(text, sign, natal);
  // Who has just entered a birth here sees what came of it.
  const addedLine = !hasStar && wasInvited.current ? natalSummaryLine(text, natal) : undefined;
  return (
    <Section name="you" title={text('castYouLabel')}>
      <YouRow label={text('cardFromLabel')} value={originLine} testId="deep-you-origin" />
      {natalLine && <YouRow label={text('natalTitle')} value={natalLine} testId="deep-you-natal" />}
      <SwitchingContent identity={isInvited ? 'invite' : addedLine} slide={0} inMs={120}>
        {isInvited && <NatalInviteRow />}
        {addedLine && (
          <YouRow
            label={text('natalTitle')}
            value={addedLine}
            note={text('solarAppliesFromNextCard')}
            testId="deep-you-natal-added"
          />
        )}
      </SwitchingContent>
    </Section>
  );
}

interface YouRowProps {
  readonly label: string;
  readonly value: string;
  readonly note?: string;
  readonly testId: string;
}

function YouRow({ label, value, note, testId }: YouRowProps) {
  const type = useType();
  // The explicit space after the label keeps label and value apart as words in the text, since JSX
  // drops the line break between the two spans.
  return (
    <p className={styles.row} data-testid={testId}>
      <span className={styles.label} style={type.plain(11.5, { em: 0.16 })}>
        {label}
      </span>{' '}
      <span className={styles.value} style={type.plain(13, { height: 1.6 })}>
        <ChineseNames>{value}</ChineseNames>
        {note && (
          <span className={styles.note} style={type.plain(12, { height: 1.6 })}>
            {note}
          </span>
        )}
      </span>
    </p>
  );
}
