/*
 * Gives the entries of the atlas their common building blocks: a titled section that links can
 * lead to, and a paragraph for longer text. Both pass their words through ChineseNames.
 */
import type { ReactNode } from 'react';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { useType } from '#ui/controls/use-type.ts';
import styles from './section.module.css';

/**
 * Without a `name` or `testId` React leaves the matching attribute out of the page altogether.
 */
interface SectionProps {
  readonly title: string;
  /** By which links lead to it. */
  readonly name?: string | undefined;
  readonly testId?: string;
  readonly children: ReactNode;
}

/** A part of an entry under its heading. */
export function Section({ title, name, testId, children }: SectionProps) {
  const type = useType();
  return (
    <section className={styles.section} data-section={name} data-testid={testId}>
      <h2 className={styles.heading} style={type.plain(11.5, { em: 0.2 })}>
        <ChineseNames>{title}</ChineseNames>
      </h2>
      {children}
    </section>
  );
}

/** Text for reading. */
export function Prose({ children }: { readonly children: string }) {
  // Takes a single string, which becomes one paragraph; longer texts need one Prose for each.
  const type = useType();
  return (
    <p className={styles.prose} style={type.plain(14.5, { height: 1.9, em: 0.02 })}>
      <ChineseNames>{children}</ChineseNames>
    </p>
  );
}
