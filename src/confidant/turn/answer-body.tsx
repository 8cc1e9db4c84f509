/*
 * Sets the text of an answer as paragraphs, each with its own heading if its first line is a known
 * one. The text is cut by paragraphsOf, each piece goes through splitHeading, and Paragraph draws
 * the result. The index decides the gap above, the way a paragraph appears and its test ids.
 */
import { useContext } from 'react';
import { useType } from '#ui/controls/use-type.ts';
import { useTabBarMetrics } from '#ui/layout/use-device-layout.tsx';
import { IsWritten, RiseReveal } from '../ink/arrival.tsx';
import { InkLeadIn } from '../ink/ink-lead-in.tsx';
import styles from './answer.module.css';
import { type HeadedParagraph, paragraphsOf, splitHeading } from './paragraphs.ts';

interface AnswerBodyProps {
  readonly text: string;
  readonly headings: readonly string[];
}

export function AnswerBody({ text, headings }: AnswerBodyProps) {
  const { scale, rowGap } = useTabBarMetrics();
  // Read from the context around the answer. If it is set, the first paragraph is led in with ink,
  // while the later ones still rise by their index.
  const isWritten = useContext(IsWritten);
  return paragraphsOf(text).map((paragraph, index) => {
    const parts = splitHeading(paragraph, headings);
    // A headed paragraph stands further off: with a rowGap of 10 and a scale of 1.5 it gets 10 +
    // 12 = 22, a plain one 10. The first gets 0 even with a heading.
    const gap = index === 0 ? 0 : rowGap + (parts.heading === undefined ? 0 : 8 * scale);
    const shown = <Paragraph {...parts} index={index} />;
    return (
      <div key={index} style={{ marginBlockStart: gap }}>
        {index === 0 && isWritten ? (
          <InkLeadIn>{shown}</InkLeadIn>
        ) : (
          <RiseReveal index={index}>{shown}</RiseReveal>
        )}
      </div>
    );
  });
}

function Paragraph({ heading, body, index }: HeadedParagraph & { readonly index: number }) {
  const type = useType();
  const { scale, bodyLineHeight } = useTabBarMetrics();
  return (
    <>
      {heading !== undefined && (
        <h4
          className={styles.heading}
          style={{
            ...type.plain(15, { weight: 600, height: 1.5, em: 0.02 }),
            marginBlockEnd: 6 * scale,
          }}
          data-testid={`ask-answer-h${index}`}
        >
          {heading}
        </h4>
      )}
      <p
        className={styles.paragraph}
        style={type.plain(14.5, { height: bodyLineHeight, em: 0.02 })}
        data-testid={`ask-answer-p${index}`}
      >
        {body}
      </p>
    </>
  );
}
