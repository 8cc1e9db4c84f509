import type { ComponentType } from 'react';

/** A page of the development catalogue: the default export of a file named `*.catalogue.tsx`. */
export interface CataloguePage {
  readonly id: string;
  readonly title: string;
  readonly Component: ComponentType;
}
