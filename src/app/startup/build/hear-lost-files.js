// Runs in the page's head: when one of the first scripts is lost, nobody else is there to say so.
const texts = __LOST_FILE_TEXTS__;
const lastTryKey = 'tessavel_startup_retried';
const tooSoonMs = 60_000;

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
  makeRoom();
  const { message, action } = texts[navigator.language.startsWith('zh') ? 'zh' : 'en'];
  const notice = document.createElement('p');
  notice.setAttribute('role', 'alert');
  notice.textContent = message;
  const button = document.createElement('button');
  button.textContent = action;
  button.onclick = () => location.reload();
  document.querySelector('#root > .startup').replaceChildren(notice, button);
}

addEventListener(
  'error',
  ({ target }) => {
    if (!(target instanceof HTMLScriptElement) || !isStarting()) return;
    if (mayLoadAnew()) location.reload();
    else if (document.readyState === 'loading') addEventListener('DOMContentLoaded', sayLost);
    else sayLost();
  },
  true,
);

// What the first script asks for. If it is lost again, that script tells.
addEventListener('vite:preloadError', () => {
  if (isStarting() && mayLoadAnew()) location.reload();
});
