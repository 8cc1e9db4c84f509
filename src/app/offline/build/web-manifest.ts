import { shell } from '../../../l10n/messages/shell.ts';
import { cssColor } from '../../../ui/color/color.ts';
import { skinNamed } from '../../../ui/skin/skins.ts';

/** Phones and computers show them before they install the app; `tools/brand/screenshots.ts`. */
const screens = [
  { name: 'home', sizes: '780x1688', form_factor: 'narrow' },
  { name: 'card', sizes: '780x1688', form_factor: 'narrow' },
  { name: 'library', sizes: '780x1688', form_factor: 'narrow' },
  { name: 'wide', sizes: '1280x800', form_factor: 'wide' },
] as const;

/**
 * How the app stands on a home screen. It names no orientation: that would hold tablets upright
 * too. A link opens in the app's own window if there is one.
 */
export function webManifest(pathOf: (file: string) => string) {
  const paper = cssColor(skinNamed('ink').paper);
  const icon = (file: string, size: number, purpose: 'any' | 'maskable') => ({
    src: pathOf(file),
    sizes: `${size}x${size}`,
    type: 'image/png',
    purpose,
  });
  return {
    id: '/',
    start_url: '/',
    scope: '/',
    name: 'Tessavel',
    short_name: 'Tessavel',
    description: shell.appDescription.en,
    display: 'standalone',
    background_color: paper,
    theme_color: paper,
    launch_handler: { client_mode: 'focus-existing' },
    icons: [
      icon('icon-192.png', 192, 'any'),
      icon('icon-512.png', 512, 'any'),
      icon('icon-512-maskable.png', 512, 'maskable'),
    ],
    screenshots: screens.map(({ name, ...look }) => ({
      src: pathOf(`screen-${name}.jpg`),
      type: 'image/jpeg',
      ...look,
    })),
  };
}
