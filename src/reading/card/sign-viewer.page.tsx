/*
 * Hands the viewer and its frame to whatever loads this page.
 */
import { SignViewerFrame } from './viewer/viewer-route.tsx';

export { SignViewer as default } from './viewer/sign-viewer.tsx';
export const frameFor = () => SignViewerFrame;
