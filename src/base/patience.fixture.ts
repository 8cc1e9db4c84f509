/** For machines that have much else to do: how long a test waits for what is certain to come. */
export const patience = { timeout: 60_000 } as const;
