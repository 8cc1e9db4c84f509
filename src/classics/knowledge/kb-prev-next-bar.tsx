/*
 * Draws up to two links to the neighbours of the place shown, each with a label above the
 * neighbour's title. A tap hands the neighbour's id to `replace` from the surrounding
 * `KbWaysScope`, so the bar needn't know whether a page or only a pane changes.
 */
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { useKbLanguage, useKbWays } from './kb-ways.ts';
import styles from './knowledge.module.css';

export interface Neighbour {
  readonly id: string;
  readonly title: string;
}

interface KbPrevNextBarProps {
  /**
   * Becomes the end of a text key: 'Method' with a previous neighbour asks for
   * `knowledgePreviousMethod`, so a new kind needs a text for either side.
   */
  readonly kind: 'Method' | 'Entry';
  readonly previous: Neighbour | undefined;
  readonly next: Neighbour | undefined;
}

/** Leafs through a list: the page is replaced, so that one Back leaves it. */
export function KbPrevNextBar({ kind, previous, next }: KbPrevNextBarProps) {
  const text = useText();
  // A list of one has no neighbours; without this an empty navigation landmark would remain.
  if (!previous && !next) return null;
  return (
    <nav className={styles.leaves} aria-label={text('compendiumTitle')}>
      {previous && <Leaf {...previous} side="previous" label={text(`knowledgePrevious${kind}`)} />}
      {next && <Leaf {...next} side="next" label={text(`knowledgeNext${kind}`)} />}
    </nav>
  );
}

interface LeafProps extends Neighbour {
  readonly side: 'previous' | 'next';
  readonly label: string;
}

function Leaf({ id, title, side, label }: LeafProps) {
  const type = useType();
  const { replace } = useKbWays();
  const { sound } = useServices();
  return (
    <Pressable
      className={styles.leaf}
      data-side={side}
      testId={`kb-${side}`}
      onTap={() => {
        sound.selectionHaptic();
        replace(id);
      }}
    >
      <span className={styles.leafLabel} style={type.plain(12, { em: 0.1 })}>
        {label}
      </span>
      <span style={type.display(16, { height: 1.4, em: 0.06 })} {...useKbLanguage()}>
        {title}
      </span>
    </Pressable>
  );
}
