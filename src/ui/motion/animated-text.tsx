import type { CSSProperties } from 'react';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { SwitchingContent, type SwitchLook } from './switching-content.tsx';

interface AnimatedTextProps extends SwitchLook {
  readonly text: string;
  readonly className?: string;
  readonly style?: CSSProperties;
  /** Longer text ends in dots. */
  readonly maxLines?: number;
  readonly testId?: string;
}

/** Arabic letters reach below their line. */
const oneLine: CSSProperties = {
  overflow: 'hidden',
  textOverflow: 'ellipsis',
  whiteSpace: 'nowrap',
  paddingBlock: '0.4em',
  marginBlock: '-0.4em',
};

const cutAfter = (lines: number): CSSProperties =>
  lines === 1
    ? oneLine
    : {
        display: '-webkit-box',
        WebkitBoxOrient: 'vertical',
        WebkitLineClamp: lines,
        overflow: 'hidden',
        // Less than above, or the next line would be seen.
        paddingBlockEnd: '0.2em',
        marginBlockEnd: '-0.2em',
      };

/** A text that swaps with a short fade and rise when it changes. */
export function AnimatedText(props: AnimatedTextProps) {
  const { text, className, style, maxLines, testId, ...look } = props;
  return (
    <SwitchingContent identity={text} {...look}>
      <span
        className={className}
        // As a block it has lines of its own height, not of that around it.
        style={{ display: 'block', ...style, ...(maxLines !== undefined && cutAfter(maxLines)) }}
        data-testid={testId}
      >
        <ChineseNames>{text}</ChineseNames>
      </span>
    </SwitchingContent>
  );
}
