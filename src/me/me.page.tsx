export { MeTab as default } from './me-tab.tsx';
