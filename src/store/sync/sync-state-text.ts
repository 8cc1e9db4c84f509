interface SyncState {
  readonly queued: number;
  readonly ageSeconds: number;
  readonly questions: number;
  readonly error: string | undefined;
}

const plainCode = /^[A-Za-z][A-Za-z0-9_]{0,63}$/;

/** How much waits on this device, for the backend to read. */
export function formatSyncState({ queued, ageSeconds, questions, error }: SyncState): string {
  const code = error === undefined || plainCode.test(error) ? (error ?? '') : 'other';
  return `q=${queued};age=${ageSeconds};ask=${questions};err=${code}`;
}
