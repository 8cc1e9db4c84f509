import { type KeyboardEvent, type ReactNode, useLayoutEffect, useRef } from 'react';
import { ownKey } from './own-key.ts';

interface RadioGroupProps {
  readonly label: string;
  /** For choices that change a lot: arrows only go to the next one, and Enter chooses it. */
  readonly arrowsOnlyMove?: boolean;
  /** Holds controls of the role "radio" at any depth. */
  readonly children: ReactNode;
}

const stepOfKey = (toRight: number): Readonly<Record<string, number>> => ({
  ArrowDown: 1,
  ArrowRight: toRight,
  ArrowUp: -1,
  ArrowLeft: -toRight,
});

const radiosIn = (group: HTMLElement) => [
  ...group.querySelectorAll<HTMLButtonElement>('[role=radio]'),
];

/** Makes rows one set of radio buttons: Tab reaches the chosen one, the arrows choose another. */
export function RadioGroup({ label, arrowsOnlyMove, children }: RadioGroupProps) {
  const group = useRef<HTMLDivElement>(null);

  useLayoutEffect(() => {
    const setReachable = () => {
      const all = radiosIn(group.current!);
      const reachable = all.find((radio) => radio.ariaChecked === 'true') ?? all[0];
      for (const radio of all) {
        const tabIndex = radio === reachable ? 0 : -1;
        if (radio.tabIndex !== tabIndex) radio.tabIndex = tabIndex;
      }
    };
    setReachable();
    // Another is chosen; and the rows of a long list come later.
    const observer = new MutationObserver(setReachable);
    const changes = { childList: true, subtree: true, attributeFilter: ['aria-checked'] };
    observer.observe(group.current!, changes);
    return () => observer.disconnect();
  }, []);

  const choose = (event: KeyboardEvent) => {
    // What has hours or years side by side keeps their order in an Arabic page.
    const { direction } = getComputedStyle(event.target as Element);
    const step = stepOfKey(direction === 'rtl' ? -1 : 1)[ownKey(event)];
    const all = radiosIn(group.current!);
    const from = all.indexOf(event.target as HTMLButtonElement);
    if (step === undefined || from < 0) return;
    event.preventDefault();
    const next = all.at((from + step) % all.length)!;
    next.focus();
    if (!arrowsOnlyMove) next.click();
  };

  return (
    <div ref={group} role="radiogroup" aria-label={label} onKeyDown={choose}>
      {children}
    </div>
  );
}
