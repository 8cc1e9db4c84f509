export { WallpaperGalleryPage as default } from './gallery-page.tsx';
