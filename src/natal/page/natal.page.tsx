export { NatalPage as default } from './natal-page.tsx';
