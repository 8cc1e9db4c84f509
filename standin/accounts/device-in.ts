/*
 * Reads the sender's device from a request body; platform and app version fall back to empty text.
 */
import type { DeviceInfo } from '../../src/backend/account/session/device-info.ts';
import { objectIn, textOf } from '../../src/base/json.ts';
import { Refusal } from '../ground/api-service.ts';

/** The device that a request says it is from. */
export function deviceIn(body: Readonly<Record<string, unknown>>): DeviceInfo {
  const device = objectIn(body.device);
  const id = textOf(device?.id);
  // Sessions are matched by device id, so a request without one is refused.
  if (!id) throw new Refusal(400, 'bad_request');
  return {
    id,
    platform: textOf(device?.platform) ?? '',
    appVersion: textOf(device?.appVersion) ?? '',
  };
}
