// Runs in the page's head. The first frame needs none of these files, and would wait for each that comes.
const [soon, later] = __EARLY_FILES__;
const readsLatinLetters = __LATIN_LANGUAGES__.includes(navigator.language.slice(0, 2));
const isNeeded = ({ as }) => as !== 'font' || readsLatinLetters;

const fetchAll = (files) => {
  for (const file of files)
    document.head.append(Object.assign(document.createElement('link'), file));
};
requestAnimationFrame(() => setTimeout(fetchAll, 0, soon));
// The first script has come, and no longer shares the network with them.
addEventListener('DOMContentLoaded', () => fetchAll(later.filter(isNeeded)));
