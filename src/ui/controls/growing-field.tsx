import type { ComponentProps, ReactNode, Ref } from 'react';
import { classNames } from './class-names.ts';
import styles from './growing-field.module.css';
import { unkeptForm } from './unkept-form.ts';

interface GrowingFieldProps extends ComponentProps<'textarea'> {
  /** What the copy shows; left out by those who write into it themselves. */
  readonly written?: string;
  readonly copy?: Ref<HTMLSpanElement>;
  readonly children?: ReactNode;
}

/** A last line without letters has its height, too. */
export const copyOf = (written: string): string => `${written}\u200b`;

/** As high as a copy of its text, which needs no measuring at each letter. */
export function GrowingField({ written, copy, children, className, ...field }: GrowingFieldProps) {
  return (
    <span className={styles.editor}>
      <span ref={copy} className={styles.copy} aria-hidden="true">
        {written === undefined ? undefined : copyOf(written)}
      </span>
      {children}
      <textarea
        rows={1}
        form={unkeptForm}
        {...field}
        className={classNames(styles.field, className)}
      />
    </span>
  );
}
