import { type ReactNode, useCallback, useEffect, useRef, useState } from 'react';

interface Shown {
  readonly generation: number;
  readonly content: ReactNode;
}

interface Switched {
  readonly generation: number;
  /** What was there before and is on its way out. */
  readonly leaving: readonly Shown[];
  readonly drop: (generation: number) => void;
}

/** Keeps the old content for as long as it takes to leave, each time the identity changes. */
export function useSwitched(identity: unknown, content: ReactNode): Switched {
  const last = useRef(content);
  const [state, setState] = useState<{
    readonly identity: unknown;
    readonly generation: number;
    readonly leaving: readonly Shown[];
  }>({ identity, generation: 0, leaving: [] });

  let current = state;
  if (!Object.is(identity, state.identity)) {
    const { generation, leaving } = state;
    current = {
      identity,
      generation: generation + 1,
      leaving: [...leaving, { generation, content: last.current }],
    };
    setState(current);
  }

  useEffect(() => {
    last.current = content;
  });

  const drop = useCallback((generation: number) => {
    setState((before) => ({
      ...before,
      leaving: before.leaving.filter((shown) => shown.generation !== generation),
    }));
  }, []);

  return { generation: current.generation, leaving: current.leaving, drop };
}
