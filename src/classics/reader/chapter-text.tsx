import { StackedPages } from '../vertical/stacked-pages.tsx';
import type { VerticalMetrics } from '../vertical/vertical-metrics.ts';
import { type ChapterTextProps, Lines } from './lines.tsx';

interface ChapterTextInLayoutProps extends ChapterTextProps {
  /** The measures of its pages, where it is set in columns. */
  readonly metrics: VerticalMetrics | undefined;
}

/** A chapter's sections and paragraphs, in lines or in columns. */
export function ChapterText({ metrics, ...shown }: ChapterTextInLayoutProps) {
  return metrics ? <StackedPages metrics={metrics} {...shown} /> : <Lines {...shown} />;
}
