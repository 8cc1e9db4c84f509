import type { CSSProperties, ReactNode } from 'react';
import { openRoute, type RouteArgs } from '#services/routes.ts';
import { useServices } from '#services/use-services.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { RowChevron } from '#ui/controls/row-chevron.tsx';
import { playTickCue } from '#ui/sound/play-cues.ts';
import styles from './atlas-opener.module.css';

interface AtlasOpenerProps<Name extends 'atlasHexagram' | 'atlasTerm'> {
  readonly route: Name;
  readonly args: RouteArgs<Name>;
  /** Says where it leads, unless the words shown do. */
  readonly label?: string;
  readonly style?: CSSProperties;
  readonly testId: string;
  /** Runs before the page opens. */
  readonly onLeave?: () => void;
  readonly children: ReactNode;
}

/** Words on a paper that lead to their page in the atlas. */
export function AtlasOpener<Name extends 'atlasHexagram' | 'atlasTerm'>(
  props: AtlasOpenerProps<Name>,
) {
  const { route, args, label, style, testId, onLeave, children } = props;
  const { sound } = useServices();
  return (
    <Pressable
      className={styles.opener}
      style={style}
      aria-label={label}
      testId={testId}
      onTap={() => {
        playTickCue(sound);
        onLeave?.();
        void openRoute(route, args);
      }}
    >
      {children}
      <RowChevron />
    </Pressable>
  );
}
