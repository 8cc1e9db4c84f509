export { NatalEditPage as default } from './natal-edit-page.tsx';
