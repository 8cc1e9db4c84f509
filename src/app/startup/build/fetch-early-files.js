// Runs in the page's head. The first frame needs none of these files, and would wait for each that comes.
const files = __EARLY_FILES__;

const fetchThem = () => {
  for (const file of files)
    document.head.append(Object.assign(document.createElement('link'), file));
};
requestAnimationFrame(() => setTimeout(fetchThem));
