export { KnowledgePage as default } from './knowledge-page.tsx';
