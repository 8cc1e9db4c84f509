export { HallTab as default } from './hall-tab.tsx';
