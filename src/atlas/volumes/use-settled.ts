import { useEffect, useState } from 'react';

const restMs = 350;

/** Follows a value that has stayed the same for a moment: a flick passes dozens. */
export function useSettled<Value>(value: Value): Value {
  const [settled, setSettled] = useState(value);
  useEffect(() => {
    if (value === settled) return;
    const timer = setTimeout(() => setSettled(value), restMs);
    return () => clearTimeout(timer);
  }, [value, settled]);
  return settled;
}
