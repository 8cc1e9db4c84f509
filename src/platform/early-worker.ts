interface HeadStart extends Partial<typeof globalThis> {
  tessavelRecordsWorker?: Worker;
}

/** The worker that the page's head has started before any script came, if it is alive. */
export function takeEarlyWorker(): Worker | undefined {
  const page: HeadStart = globalThis;
  const worker = page.tessavelRecordsWorker;
  delete page.tessavelRecordsWorker;
  return worker;
}
