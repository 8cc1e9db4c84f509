// Runs before all else in the page, in words that any browser can read.
function canRunApp() {
  try {
    // Some can't look behind, and fail.
    'ab'.match('(?<=a)b');
    return CSS.supports('color', 'color-mix(in srgb, red, blue)') && Intl.Segmenter;
  } catch (_error) {
    return false;
  }
}

if (!canRunApp()) {
  document.write('<div class="startup"><p role="alert">');
  document.write(__TOO_OLD_TEXTS__[/^zh/.test(navigator.language) ? 'zh' : 'en']);
  // All that follows is no more than text, so neither the app nor its database begins.
  document.write('<plaintext style="display: none">');
}
