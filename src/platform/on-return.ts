import { browserLifecycle, type Lifecycle } from './lifecycle.ts';
import { browserNetwork, type Network } from './network.ts';

interface Device {
  readonly lifecycle: Pick<Lifecycle, 'state'>;
  readonly network: Network;
}

const thisDevice: Device = { lifecycle: browserLifecycle, network: browserNetwork };

/**
 * Calls whenever a network is back, or people are: what couldn't be had before may be there now. The
 * call that comes back ends it.
 */
export function onReturn(
  call: () => void,
  { lifecycle, network }: Device = thisDevice,
): () => void {
  const stops = [
    lifecycle.state.listen(() => lifecycle.state.value === 'resumed' && call()),
    network.isThere.listen(() => network.isThere.value && call()),
  ];
  return () => {
    for (const stop of stops) stop();
  };
}
