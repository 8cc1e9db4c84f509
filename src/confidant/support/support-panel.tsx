/*
 * Tells a reader who may be in danger whom to call, with a heading, a short intro and a list of
 * contacts. The support given with a message and the country of the device go into supportLines,
 * whose result sets which rows appear and in what order. Each row then asks contactOf what to show
 * and what to open, and a tap hands that link to openLink. The same panel serves in a sheet and in
 * the conversation, where it adds a closing note.
 */
import { useText } from '#l10n/use-text.tsx';
import { useDeviceCountry } from '#place/location/device-country.ts';
import { useServices } from '#services/use-services.ts';
import type { CrisisSupport, SupportResource } from '#store/confidant/message-view.ts';
import { useType } from '#ui/controls/use-type.ts';
import { openLink } from '#ui/sheets/open-link.ts';
import { TextAction } from '../ink/text-action.tsx';
import { contactOf, supportLines } from './support-lines.ts';
import styles from './support-panel.module.css';

interface SupportPanelProps {
  readonly support: CrisisSupport | undefined;
  /** Looked up by the reader, it stands in a sheet; else in the place of an answer. */
  readonly isInSheet?: boolean;
}

/** Whom to call when someone may be in danger. */
export function SupportPanel({ support, isInSheet }: SupportPanelProps) {
  const text = useText();
  const type = useType();
  const lines = supportLines(support, useDeviceCountry(useServices().location));
  // Inside the conversation a question is an h3, so the panel that takes the place of its answer
  // is an h4, like the headings of an answer. A sheet has an outline of its own and gets an h2.
  const Title = isInSheet ? 'h2' : 'h4';
  return (
    <section className={isInSheet ? styles.inSheet : styles.panel} data-testid="ask-support">
      <Title className={styles.title} style={type.display(16, { height: 1.5 })}>
        {text('askCrisisCareFirst')}
      </Title>
      <p className={styles.intro} style={type.plain(14, { height: 1.8, em: 0.02 })}>
        {text(isInSheet ? 'askCrisisPause' : 'safetyReadingPaused')}
      </p>
      <ul className={styles.lines}>
        {lines.map((line, index) => (
          <SupportRow
            key={`${line.kind} ${line.phone} ${line.url}`}
            line={line}
            index={index}
            isAlone={lines.length === 1}
          />
        ))}
      </ul>
      {!isInSheet && (
        <p className={styles.note} style={type.plain(12.5, { height: 1.6, em: 0.04 })}>
          {text('askCardRetained')}
        </p>
      )}
    </section>
  );
}

interface SupportRowProps {
  readonly line: SupportResource;
  readonly index: number;
  /**
   * Whether this is the whole list. A directory by itself is titled as the resources, since "other
   * helplines" would make no sense with none above it.
   */
  readonly isAlone: boolean;
}

function SupportRow({ line, index, isAlone }: SupportRowProps) {
  const text = useText();
  const type = useType();
  // Without a link the contact is plain text. With one it can be tapped: a page has the link role,
  // and a phone number is read out as an act of calling.
  const { kind, shown, link } = contactOf(line);
  // The texts for all kinds are built first and the kind picks one. A helpline without a name gets
  // an empty label, so its contact stands alone.
  const label = {
    emergency: text('askCrisisEmergency'),
    helpline: line.name ?? '',
    directory: text(isAlone ? 'askCrisisResourcesTitle' : 'safetyOtherHelplines'),
  }[line.kind];
  // Keeps the digits and signs of a number, or the parts of an address, in their order when the
  // language around them runs right to left.
  const contact = <bdi dir="ltr">{shown}</bdi>;
  const style = type.plain(14, { height: 1.5, em: 0.04 });
  return (
    <li className={styles.line} data-testid={`ask-support-r${index}`}>
      <span
        className={styles.label}
        style={type.plain(13.5, { height: 1.5, em: 0.02 })}
        data-testid={`ask-support-l${index}`}
      >
        {label}
        {line.isAllDay && (
          <span className={styles.allDay} style={type.plain(11.5, { em: 0.04 })}>
            {`\u2002${text('askCrisisAlwaysOpen')}`}
          </span>
        )}
      </span>
      {link === undefined ? (
        <span style={style}>{contact}</span>
      ) : (
        <TextAction
          style={style}
          role={kind === 'page' ? 'link' : undefined}
          aria-label={
            kind === 'phone' ? text('askCrisisCall', { contact: shown }) : `${label} ${shown}`
          }
          onTap={() => openLink(link)}
        >
          {contact}
        </TextAction>
      )}
    </li>
  );
}
