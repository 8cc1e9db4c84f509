// Runs first in the page, and notes which drawn lines begin inside a word. Each of them comes from a
// text that stood in the page, if only to be measured.
{
  const texts = new Set();
  const lines = new Set();
  const isLetter = (letter) => /^\p{Script=Latin}/u.test(letter);

  const placesOf = (line, text) => {
    const places = [];
    for (let at = text.indexOf(line); at >= 0; at = text.indexOf(line, at + 1)) places.push(at);
    return places;
  };

  for (const { prototype } of [CanvasRenderingContext2D, OffscreenCanvasRenderingContext2D]) {
    const { fillText } = prototype;
    prototype.fillText = function (text, ...place) {
      lines.add(text);
      return fillText.call(this, text, ...place);
    };
  }
  const noteTexts = (root) => {
    const nodes = document.createTreeWalker(root, NodeFilter.SHOW_TEXT);
    for (let node = nodes.nextNode(); node; node = nodes.nextNode()) texts.add(node.data);
  };
  new MutationObserver((changes) => {
    for (const { addedNodes } of changes) addedNodes.forEach(noteTexts);
  }).observe(document, { childList: true, subtree: true });

  /** Those since it was last asked. */
  globalThis.brokenLines = () => {
    const drawn = [...lines];
    lines.clear();
    return drawn.filter((line) => {
      // Single letters are drawn to see whether a font is there.
      if (line.length < 2 || !isLetter(line)) return false;
      const places = [...texts].flatMap((text) =>
        placesOf(line, text).map((at) => at > 0 && isLetter(text[at - 1])),
      );
      return places.length > 0 && places.every(Boolean);
    });
  };
}
