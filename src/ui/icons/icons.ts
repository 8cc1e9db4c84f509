/** The drawings of `assets/icons/`, on a grid of 20 by 20, for the page and for canvases. */
const files = import.meta.glob<string>('../../../assets/icons/**/*.svg', {
  query: '?raw',
  import: 'default',
  eager: true,
});

export type IconName =
  | 'back'
  | 'forward'
  | 'close'
  | 'check'
  | 'seal'
  | 'contents'
  | 'search'
  | 'locate'
  | 'locate_off'
  | 'ask'
  | 'browser'
  | 'copy'
  | 'envelope'
  | 'gear'
  | 'keep'
  | 'keep_fill'
  | 'more'
  | 'note'
  | 'notes'
  | 'photo'
  | 'plus'
  | 'read'
  | 'remove'
  | 'send'
  | 'share';

export interface IconPath {
  readonly outline: string;
  readonly isFilled: boolean;
}

/** What a drawing on the same grid is made of. */
export function pathsIn(drawing: string): readonly IconPath[] {
  return Array.from(drawing.matchAll(/<path d="([^"]+)"([^>]*)>/g), ([, outline, rest]) => ({
    outline: outline!,
    isFilled: rest!.includes('fill='),
  }));
}

const icons = new Map(
  Object.entries(files).map(([file, drawing]) => [
    file.replace(/^.*\/|\.svg$/g, ''),
    pathsIn(drawing),
  ]),
);

export const iconNames = [...icons.keys()] as readonly IconName[];
export const iconGrid = 20;
export const iconStroke = 1.5;

export const iconPaths = (name: IconName): readonly IconPath[] => icons.get(name) ?? [];
