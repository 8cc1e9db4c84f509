/*
 * Draws the icon of a desk form, or of the switch, from SVG files bundled as text.
 */
import type { DeskFormId } from '#store/settings/desk-form.ts';
import { DrawnIcon } from '#ui/icons/icon.tsx';
import { pathsIn } from '#ui/icons/icons.ts';

/**
 * The keys are paths in the form of this pattern, so the lookup below must spell the same relative
 * path.
 */
const files = import.meta.glob<string>('../../../assets/standby/icons/*.svg', {
  query: '?raw',
  import: 'default',
  eager: true,
});

interface DeskIconProps {
  readonly name: DeskFormId | 'switch';
}

export function DeskIcon({ name }: DeskIconProps) {
  return (
    <DrawnIcon paths={pathsIn(files[`../../../assets/standby/icons/${name}.svg`]!)} size={22} />
  );
}
