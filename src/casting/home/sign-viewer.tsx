export { openSignViewer } from '#services/sign-viewer.ts';
