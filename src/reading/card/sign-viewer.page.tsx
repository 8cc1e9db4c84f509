export { SignViewer as default } from './viewer/sign-viewer.tsx';
export { SignViewerFrame as Frame } from './viewer/viewer-route.tsx';
