import { pause } from '#base/pause.ts';
import { addUsageSink } from '#base/usage-log.ts';
import { pageAddress } from '#platform/page-address.ts';
import type { Platform } from '#platform/platform.ts';
import { asEarlierDevice, type SampleDevice } from '#store/samples/sample-device.ts';
import type { StartupFault } from './launch.ts';

const slowStepMs = 3000;

class StandInFailure extends Error {
  override readonly name = 'StandInFailure';
}

/**
 * What the address asks of a start in development: `?hold=account` keeps a step from beginning
 * until the address ends in `#go`, `?slow=photos` lets it take three seconds longer, and
 * `?fail=database` breaks it. `?blocked` treats the account's earlier records as not brought over,
 * `?zone=cn` follows the rules of the China service zone. `?device=first` and `?device=second` start an
 * empty browser with what earlier versions of the app kept.
 */
function faultsIn(address: URL): StartupFault {
  const asked = (fault: string, step: string) => address.searchParams.getAll(fault).includes(step);
  return (step) => {
    if (asked('fail', step)) return Promise.reject(new StandInFailure(`Asked to fail at ${step}`));
    if (asked('slow', step)) return pause(slowStepMs);
    if (asked('hold', step)) return untilLetGo(step);
    return undefined;
  };
}

function untilLetGo(step: string): Promise<void> {
  console.info(`Start-up is held at "${step}" until the address ends in #go`);
  return new Promise((resolve) => {
    addEventListener('hashchange', () => resolve(), { once: true });
  });
}

const earlierDevices: Readonly<Record<string, () => Promise<{ readonly default: unknown }>>> = {
  first: () => import('#store/samples/first-device.json'),
  second: () => import('#store/samples/second-device.json'),
};

async function earlierPlatform(platform: Platform, name: string | null) {
  const load = name === null ? undefined : earlierDevices[name];
  return load && asEarlierDevice(platform, (await load()).default as SampleDevice);
}

/** In development builds these take the place of what the app has elsewhere. */
export async function standIns(platform: Platform) {
  addUsageSink((event, fields) => console.info(event, fields));
  const address = pageAddress();
  const earlier = await earlierPlatform(platform, address.searchParams.get('device'));
  return {
    faultAt: faultsIn(address),
    ...(earlier && { platform: earlier }),
    blockScopes: address.searchParams.has('blocked'),
    ...(address.searchParams.get('zone') === 'cn' && { zone: 'cn' as const }),
  };
}
