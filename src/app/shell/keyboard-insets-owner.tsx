import { type ReactNode, useEffect, useMemo, useRef, useState } from 'react';
import { useWindowData, WindowScope } from '#ui/layout/window-data.tsx';

const textFields = 'textarea, select, [contenteditable], input:not([type=checkbox], [type=radio])';

/**
 * The keyboard takes room from the main pages only while one types in them; for a sheet above them
 * they stay as they are, though they still know that it is up.
 */
export function KeyboardInsetsOwner({ children }: { readonly children: ReactNode }) {
  const ref = useRef<HTMLDivElement>(null);
  const [owns, setOwns] = useState(false);
  const window = useWindowData();

  useEffect(() => {
    const check = () => {
      const focused = document.activeElement;
      setOwns(!!ref.current?.contains(focused) && !!focused?.matches(textFields));
    };
    // When focus only moves on, it is nowhere for a moment.
    const checkSoon = () => setTimeout(check);
    document.addEventListener('focusin', check);
    document.addEventListener('focusout', checkSoon);
    return () => {
      document.removeEventListener('focusin', check);
      document.removeEventListener('focusout', checkSoon);
    };
  }, []);

  const given = useMemo(() => (owns ? window : { ...window, keyboardHeight: 0 }), [owns, window]);
  return (
    <div ref={ref} style={{ display: 'contents' }}>
      <WindowScope window={given}>{children}</WindowScope>
    </div>
  );
}
