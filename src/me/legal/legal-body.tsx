import type { CSSProperties } from 'react';
import styles from './legal.module.css';
import type { LegalText } from './read-legal-text.ts';

interface LegalBodyProps {
  readonly text: LegalText;
  /** The tag of the language that the text is in. */
  readonly language: string;
  readonly style?: CSSProperties;
  readonly headingStyle?: CSSProperties;
  /** It stands elsewhere on the page. */
  readonly withoutLead?: boolean;
}

/** Its pieces are named, so that a page can find its place again when it is laid out anew. */
export function LegalBody({ text, language, style, headingStyle, withoutLead }: LegalBodyProps) {
  const { lead, introduction, sections } = text;
  return (
    <div
      className={styles.body}
      style={style}
      lang={language}
      dir={language === 'ar' ? 'rtl' : 'ltr'}
    >
      {lead && !withoutLead && <p data-piece="lead">{lead}</p>}
      <Paragraphs name="introduction" paragraphs={introduction} />
      {sections.map(({ heading, paragraphs }, place) => (
        <section key={place}>
          <h2 style={headingStyle} data-piece={place}>
            {heading}
          </h2>
          <Paragraphs name={`${place}`} paragraphs={paragraphs} />
        </section>
      ))}
    </div>
  );
}

interface ParagraphsProps {
  readonly name: string;
  readonly paragraphs: readonly string[];
}

const Paragraphs = ({ name, paragraphs }: ParagraphsProps) =>
  paragraphs.map((paragraph, place) => (
    <p key={place} data-piece={`${name}.${place}`}>
      {paragraph}
    </p>
  ));
