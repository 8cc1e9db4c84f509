/** Keeps secrets apart from everything else; each call fails when the device doesn't let it. */
export interface SecureKeys {
  read(key: string): Promise<string | undefined>;
  write(key: string, secret: string): Promise<void>;
  remove(key: string): Promise<void>;
}

/** Secrets that live as long as the process: for tests. */
export function memorySecureKeys(given: Readonly<Record<string, string>> = {}): SecureKeys {
  const secrets = new Map(Object.entries(given));
  return {
    read: async (key) => secrets.get(key),
    async write(key, secret) {
      secrets.set(key, secret);
    },
    async remove(key) {
      secrets.delete(key);
    },
  };
}
