import { type AddressInfo, connect, createServer, type Socket } from 'node:net';

interface SlowNetwork {
  readonly bitsPerSecond: number;
  readonly roundTripMs: number;
}

/** What browsers' developer tools call slow 4G. */
export const slow4g: SlowNetwork = { bitsPerSecond: 1_600_000, roundTripMs: 150 };

/** What is sent travels in pieces, so that several answers can share the way. */
const pieceBytes = 1400;

const until = (atMs: number) =>
  new Promise((resolve) => setTimeout(resolve, Math.max(0, atMs - performance.now())));

/** Hands on what comes from one end in its order, each piece when it arrives at the other. */
function carry(from: Socket, to: Socket, arrivalOf: (bytes: number) => number): void {
  let way: Promise<unknown> = Promise.resolve();
  const send = (bytes: number, deliver: () => void) => {
    const arrivalMs = arrivalOf(bytes);
    way = way.then(() => until(arrivalMs)).then(deliver);
  };
  from.on('data', (data) => {
    for (let start = 0; start < data.length; start += pieceBytes) {
      const piece = data.subarray(start, start + pieceBytes);
      send(piece.length, () => to.write(piece));
    }
  });
  from.on('end', () => send(0, () => to.end()));
  from.on('error', () => to.destroy());
}

/**
 * Stands between a browser and a server as a weak signal would: all connections share its speed.
 * Gives the address to go by, and the call that ends it.
 */
export async function slowWayTo(
  address: string,
  { bitsPerSecond, roundTripMs }: SlowNetwork,
): Promise<{ readonly address: string; readonly close: () => void }> {
  const { hostname, port } = new URL(address);
  let freeAtMs = 0;
  const server = createServer((browser) => {
    const target = connect(Number(port), hostname);
    // The first request also waits for the connection.
    const openAtMs = performance.now() + roundTripMs;
    carry(browser, target, () => Math.max(openAtMs, performance.now()) + roundTripMs / 2);
    carry(target, browser, (bytes) => {
      freeAtMs = Math.max(freeAtMs, performance.now()) + (bytes * 8000) / bitsPerSecond;
      return freeAtMs + roundTripMs / 2;
    });
  });
  await new Promise<void>((resolve) => server.listen(0, 'localhost', resolve));
  return {
    address: `http://localhost:${(server.address() as AddressInfo).port}`,
    close: () => void server.close(),
  };
}
