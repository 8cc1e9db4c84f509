import { cssColor } from '../../../ui/color/color.ts';
import { skinNamed } from '../../../ui/skin/skins.ts';

/**
 * How the app stands on a home screen. It names no orientation: that would hold tablets upright
 * too. A link opens in the app's own window if there is one.
 */
export function webManifest(iconPath: (file: string) => string) {
  const paper = cssColor(skinNamed('ink').paper);
  const icon = (file: string, size: number, purpose: 'any' | 'maskable') => ({
    src: iconPath(file),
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
    display: 'standalone',
    background_color: paper,
    theme_color: paper,
    launch_handler: { client_mode: 'focus-existing' },
    icons: [
      icon('icon-192.png', 192, 'any'),
      icon('icon-512.png', 512, 'any'),
      icon('icon-512-maskable.png', 512, 'maskable'),
    ],
  };
}
