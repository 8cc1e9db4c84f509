const lateMs = 50;
const graceMs = 100;

/**
 * Calls once a finger has rested for so long. A page that was busy meanwhile may hear only now that
 * the finger has gone: it gets a moment for that. The call that comes back ends it.
 */
export function afterHold(holdMs: number, call: () => void): () => void {
  const dueMs = performance.now() + holdMs;
  let timer = setTimeout(() => {
    if (performance.now() - dueMs < lateMs) call();
    else timer = setTimeout(call, graceMs);
  }, holdMs);
  return () => clearTimeout(timer);
}
