export { ShelfTab as default } from './shelf-tab.tsx';
