/** The key that was pressed, or none: with Alt, Ctrl or Meta it belongs to the browser. */
export const ownKey = ({
  key,
  altKey,
  ctrlKey,
  metaKey,
}: Pick<KeyboardEvent, 'key' | 'altKey' | 'ctrlKey' | 'metaKey'>): string =>
  altKey || ctrlKey || metaKey ? '' : key;

/**
 * Some keyboards put a word together first, as Chinese and Korean ones do. Until it is written, Enter
 * and Escape are meant for the word alone.
 */
export const isComposingKey = ({
  isComposing,
  keyCode,
}: Pick<KeyboardEvent, 'isComposing' | 'keyCode'>): boolean =>
  // Some browsers end a word with a key of this code.
  isComposing || keyCode === 229;
