// Runs in the page's head: when one of the first scripts is lost, nobody else is there to say so.
const texts = __LOST_FILE_TEXTS__;
const lastTryKey = 'tessavel_startup_retried';
const tooSoonMs = 60_000;
const patienceMs = 20_000;

const isStarting = () =>
  document.readyState === 'loading' || document.querySelector('#root > .startup') !== null;

/** Most losses are over at the second try; a third would only turn in circles. */
function mayLoadAnew() {
  try {
    const lastTryMs = Number(sessionStorage.getItem(lastTryKey));
    sessionStorage.setItem(lastTryKey, Date.now());
    return Date.now() - lastTryMs > tooSoonMs;
  } catch {
    return false;
  }
}

/** Another tab may have more luck, and needs the database for it. */
function makeRoom() {
  globalThis.tessavelRecordsWorker?.then((worker) => worker?.terminate());
  globalThis.tessavelTurn?.then((letGo) => letGo?.());
}

function sayLost() {
  const { message, action } = texts[navigator.language.startsWith('zh') ? 'zh' : 'en'];
  const notice = document.createElement('p');
  notice.setAttribute('role', 'alert');
  notice.textContent = message;
  const button = document.createElement('button');
  button.textContent = action;
  button.onclick = () => location.reload();
  document.querySelector('#root > .startup').replaceChildren(notice, button);
}

function giveUp() {
  makeRoom();
  sayLost();
}

/**
 * Some proxies pass on half a script as if it were whole. The browser keeps it, and the server says
 * that it is still good, so it has to be asked for as if it were new.
 */
const fetchScriptsAnew = () =>
  Promise.allSettled(
    performance
      .getEntriesByType('resource')
      .filter(({ name }) => name.endsWith('.js'))
      .map(async ({ name }) => {
        const signal = AbortSignal.timeout(patienceMs);
        await (await fetch(name, { cache: 'reload', signal })).blob();
      }),
  );

addEventListener(
  'error',
  async ({ target, error }) => {
    const isHalf = error instanceof SyntaxError;
    if (!(isHalf || target instanceof HTMLScriptElement) || !isStarting()) return;
    if (isHalf) await fetchScriptsAnew();
    if (mayLoadAnew()) location.reload();
    else if (document.readyState === 'loading') addEventListener('DOMContentLoaded', giveUp);
    else giveUp();
  },
  true,
);

// What the first script asks for. If it is lost again, that script tells.
addEventListener('vite:preloadError', async ({ payload }) => {
  if (payload instanceof SyntaxError) await fetchScriptsAnew();
  if (isStarting() && mayLoadAnew()) location.reload();
});

// The first script says itself what takes long after it; until it has come, it may still do so.
const impatience = setTimeout(sayLost, patienceMs);
addEventListener('DOMContentLoaded', () => clearTimeout(impatience));
