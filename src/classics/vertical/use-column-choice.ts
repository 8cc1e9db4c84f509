import { useMemo, useState } from 'react';
import type { AppLanguage } from '#l10n/app-language.ts';
import { useServices } from '#services/use-services.ts';
import { classicsVerticalLayout, loadClassicsLayout } from '#store/settings/classics-layout.ts';
import { useUiLanguage } from '#ui/controls/use-type.ts';
import { useWindowData, type WindowData } from '#ui/layout/window-data.tsx';
import { useValue } from '#ui/use-value.ts';
import { useIsWide } from '../use-is-wide.ts';
import { type VerticalMetrics, verticalMetricsFor } from './vertical-metrics.ts';

const withoutColumns: ReadonlySet<AppLanguage> = new Set(['en', 'it', 'tr']);

/** What stands beside a page of columns: the chapter's tag on the left, and two margins. */
const besideColumns = 76;
/** From the top of the window to the columns, below the bar. */
export const topOfLeaf = ({ padding }: WindowData): number => Math.max(20, padding.top + 14) + 64;
const belowLeaf = 36;
const wideWidth = 600;

export interface ColumnChoice {
  /** Some languages are never read beside columns. */
  readonly isOffered: boolean;
  readonly isChosen: boolean;
  /** Letters may be too large for columns, or the window too narrow. */
  readonly isPossible: boolean;
  /** The measures of the pages; nothing while the text is set in lines. */
  readonly metrics: VerticalMetrics | undefined;
  /** Pages are turned like leaves, and not pushed up. */
  readonly isLeaves: boolean;
}

const drawerWidth = 640;

/** Whether old texts are read in columns, and how large their pages are in this window. */
export function useColumnChoice(isInDrawer: boolean): ColumnChoice {
  const { settings } = useServices();
  useState(() => loadClassicsLayout(settings.preferences));
  const isWanted = useValue(classicsVerticalLayout);
  const isOffered = !withoutColumns.has(useUiLanguage());
  const isChosen = isOffered && isWanted;
  const window = useWindowData();
  const isLeaves = useIsWide() && !isInDrawer;
  const metrics = useMemo(() => {
    const { size, padding, textScale } = window;
    const width = isInDrawer ? Math.min(size.width, drawerWidth) : size.width;
    const isWide = width >= wideWidth;
    const height = size.height - topOfLeaf(window) - belowLeaf - padding.bottom;
    return verticalMetricsFor({
      width: width - padding.left - padding.right - besideColumns,
      height: (isWide && !isInDrawer) || isLeaves ? height : undefined,
      textScale,
      isWide,
    });
  }, [window, isLeaves, isInDrawer]);
  return {
    isOffered,
    isChosen,
    isPossible: metrics !== undefined,
    metrics: isChosen ? metrics : undefined,
    isLeaves,
  };
}
