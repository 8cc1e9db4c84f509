import { useEffect, useState } from 'react';
import { loadLetters } from '../app-fonts.ts';
import { columnFaces } from './paint-column.ts';

/** Without a network the letters may never come. */
const patienceMs = 2500;

/** Whether the letters of a text in columns are there, or as good as lost. */
export function useColumnLetters(letters: string): boolean {
  const [ready, setReady] = useState<string>();
  useEffect(() => {
    const done = () => setReady(letters);
    const timer = setTimeout(done, patienceMs);
    void loadLetters(letters, columnFaces).then(done);
    return () => clearTimeout(timer);
  }, [letters]);
  // A page painted before is never emptied again: what is missing then arrives on it.
  return ready !== undefined;
}
