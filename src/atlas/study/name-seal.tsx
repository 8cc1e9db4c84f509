/*
 * Shows the user's seal name on a tile in the skin's seal colour, or a placeholder under the same
 * test id while no name is set.
 */
import { useServices } from '#services/use-services.ts';
import { GlyphTile } from '#ui/controls/glyph-tile.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { useSkin } from '#ui/skin/use-skin.ts';
import { useListenable } from '#ui/use-value.ts';
import styles from './study-block.module.css';

const side = 24;

/** The user's own, or 名, a name, in an empty frame. */
export function NameSeal() {
  const { settings } = useServices();
  const { seal } = useSkin();
  const type = useType();
  // The result is not used: the call is there to draw the seal anew when a preference changes, as
  // sealName is a plain read.
  useListenable(settings.preferences.changes);
  const { sealName } = settings;
  if (sealName)
    return <GlyphTile text={sealName} size={side} color={seal} testId="study-natal-seal" />;
  const { fontFamily } = type.serif(12);
  return (
    <span
      className={styles.emptySeal}
      style={{ fontFamily }}
      lang="zh"
      aria-hidden
      data-testid="study-natal-seal"
    >
      名
    </span>
  );
}
