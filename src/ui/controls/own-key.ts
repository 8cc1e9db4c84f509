/** The key that was pressed, or none: with Alt, Ctrl or Meta it belongs to the browser. */
export const ownKey = ({
  key,
  altKey,
  ctrlKey,
  metaKey,
}: Pick<KeyboardEvent, 'key' | 'altKey' | 'ctrlKey' | 'metaKey'>): string =>
  altKey || ctrlKey || metaKey ? '' : key;
