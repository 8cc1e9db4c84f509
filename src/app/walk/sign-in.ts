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
  await page.getByTestId('flow-consent-agree').tap();
  await page.getByTestId('flow-email').fill(email);
  await page.getByTestId('flow-send').tap();
  await page.getByTestId('flow-code').waitFor();
  await page.getByTestId('flow-code').fill(await mailedCode(email));
}
