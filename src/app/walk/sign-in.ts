import type { Page } from 'playwright';
import { inject } from 'vitest';

/** What the stand-in backend tells of itself. */
export const standIn = async (): Promise<string> =>
  (await fetch(`${inject('address')}/standin`)).text();

/** The newest mail is the first on the page. */
const mailedCode = async (email: string): Promise<string> =>
  new RegExp(`${email}: <strong>(\\d{6})`).exec(await standIn())![1]!;

/** Signs in on the sheet that is open. */
export async function signInByMail(page: Page, email: string): Promise<void> {
  await page.getByTestId('flow-provider-email').tap();
  const agree = page.getByTestId('flow-consent-agree');
  const field = page.getByTestId('flow-email');
  // Whoever has agreed on this phone before isn't asked again.
  await agree.or(field).first().waitFor();
  const isAsked = await agree.isVisible();
  if (isAsked) await agree.tap();
  await field.fill(email);
  // A tap would come so soon after the first that it is taken for a second one.
  if (isAsked) await page.getByTestId('flow-send').tap();
  else await field.press('Enter');
  await page.getByTestId('flow-code').waitFor();
  await page.getByTestId('flow-code').fill(await mailedCode(email));
}
