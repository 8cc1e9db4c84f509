import type { ReactNode } from 'react';
import { useType } from '#ui/controls/use-type.ts';
import { useTabBarMetrics } from '#ui/layout/use-device-layout.tsx';
import { PaperLayer } from '../paper/paper-layer.tsx';
import styles from './paper-section.module.css';

/** The parts of a paper that a reader may look for, as the usage log calls them. */
export const paperSections = ['time_place', 'you', 'today', 'ask'] as const;
export type PaperSection = (typeof paperSections)[number];

interface SectionTitleProps {
  readonly above?: number;
  readonly children: ReactNode;
}

export function SectionTitle({ above, children }: SectionTitleProps) {
  const type = useType();
  const { headerInset } = useTabBarMetrics();
  return (
    <h2
      className={styles.title}
      style={{
        ...type.plain(12, { em: 0.16 }),
        paddingBlock: `${above ?? headerInset + 2}px 10px`,
      }}
    >
      {children}
    </h2>
  );
}

/** Text to be read, not used. */
export function ReadingText({ children }: { readonly children: ReactNode }) {
  const type = useType();
  const { bodyLineHeight } = useTabBarMetrics();
  return (
    <p className={styles.text} style={type.plain(14.5, { height: bodyLineHeight, em: 0.02 })}>
      {children}
    </p>
  );
}

interface SectionProps {
  /** Known to the paper around it, which tells where the reader is. */
  readonly name?: PaperSection;
  readonly title: ReactNode;
  readonly children: ReactNode;
}

export function Section({ name, title, children }: SectionProps) {
  return (
    <PaperLayer kind="block">
      <section className={styles.section} data-paper-section={name}>
        <SectionTitle>{title}</SectionTitle>
        {children}
      </section>
    </PaperLayer>
  );
}
