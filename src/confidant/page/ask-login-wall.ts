import { logUsage } from '#base/usage-log.ts';
import { showLoginWall } from '#services/login-wall.ts';
import { guestScope } from '#store/records/user-scope.ts';
import { showAskIntro } from './ask-intro-sheet.tsx';
import type { AskPage } from './ask-page.ts';
import { bringPhotos } from './question-photos.ts';

export type AskSurface = 'ask_send' | 'ask_suggestion';

const longestChangeMs = 5000;

/** Introduces asking to a guest, and asks them to sign in; tells whether they can go on. */
export async function askLoginWall(page: AskPage, entry: AskSurface): Promise<boolean> {
  if ((await showAskIntro({ isGuest: true })) !== 'signIn') {
    // The page for signing in reports the wall itself, once people come to it.
    for (const outcome of ['shown', 'intro_dismissed'] as const)
      logUsage('login_wall', { entry, outcome });
    return false;
  }
  if (!page.isOpen) return false;
  await showLoginWall(entry);
  if (page.services.account.state.status !== 'signedIn' || !(await hasAccountScope(page)))
    return false;
  if (!page.isTheirs) return false;
  await page.readings.restoreSignEntry(page.sign);
  await bringPhotos(page);
  return page.isOpen;
}

/** The account's own records are opened a moment after somebody has signed in. */
function hasAccountScope({ services, readings }: AskPage): Promise<boolean> {
  if (readings.scope !== guestScope) return Promise.resolve(true);
  return new Promise((resolve) => {
    const end = (isThere: boolean) => {
      stop();
      clearTimeout(timer);
      resolve(isThere);
    };
    const stop = services.accountScope.current.listen(() => end(true));
    const timer = setTimeout(() => end(false), longestChangeMs);
  });
}
