import { WholeParts } from './whole-parts.tsx';

/** A title of several sentences, whose lines rather end with one than inside it. */
export const Sentences = ({ children }: { readonly children: string }) => (
  <WholeParts parts={children.split(/(?<=[?!.]) /)} />
);
