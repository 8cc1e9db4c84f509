export { WallpaperPreview as default } from './wallpaper-preview.tsx';
