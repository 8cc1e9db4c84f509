export { StandbyDesk as default } from './standby-desk.tsx';
