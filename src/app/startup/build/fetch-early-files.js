// Runs in the page's head. The first frame needs none of these files, and would wait for each that comes.
const [soon, later] = __EARLY_FILES__;

const fetchAll = (files) => {
  for (const file of files)
    document.head.append(Object.assign(document.createElement('link'), file));
};
requestAnimationFrame(() => setTimeout(fetchAll, 0, soon));
// The first script has come, and no longer shares the network with them.
addEventListener('DOMContentLoaded', () => fetchAll(later));
