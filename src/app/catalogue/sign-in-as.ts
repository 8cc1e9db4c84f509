import { parseFlowSession } from '#backend/account/flow/flow-session.ts';
import { objectIn, valueInBytes } from '#base/json.ts';
import type { AppServices } from '#services/services.ts';

/** Asks the stand-in backend for a session of somebody, who need not have an account before. */
export async function signInAs(
  name: string | undefined,
  { account, platform }: AppServices,
): Promise<void> {
  if (name === undefined) return account.signOut();
  const { generation } = account;
  const { body } = await platform.http.send({
    url: '/standin/session',
    method: 'POST',
    body: JSON.stringify({ name, device: account.device() }),
    timeoutMs: 10_000,
  });
  const session = parseFlowSession(objectIn(valueInBytes(body)) ?? {});
  if (!session) throw new Error('The stand-in backend gave no session');
  await account.adoptFlowSession(session, generation);
}
