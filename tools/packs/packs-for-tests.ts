import { writePacks } from './write-packs.ts';

/** Tests read the packs that the texts of this moment give. */
export default function makePacks(): void {
  writePacks();
}
