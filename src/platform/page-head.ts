/** What the page's head has begun before any script came. */
interface PageHead extends Partial<typeof globalThis> {
  /** Gives nothing on a new device. */
  tessavelRecordsWorker?: Promise<Worker | undefined>;
  /** Gives, where no other tab has the app, what lets go of it. */
  tessavelTurn?: Promise<(() => void) | undefined>;
}

const head: PageHead = globalThis;

/** The database's worker, if it is alive. */
export function takeEarlyWorker(): PageHead['tessavelRecordsWorker'] {
  const worker = head.tessavelRecordsWorker;
  delete head.tessavelRecordsWorker;
  return worker;
}

export async function takeEarlyTurn(): Promise<(() => void) | undefined> {
  const turn = head.tessavelTurn;
  delete head.tessavelTurn;
  return turn;
}
