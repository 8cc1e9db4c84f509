import { useEffect } from 'react';
import { fontsArrived, loadLetters } from '#ui/text/app-fonts.ts';

/** Fetches letters that a face only draws: not every browser tells when those have come. */
export function useFaceLetters(family: string, letters: string): void {
  useEffect(() => {
    void loadLetters(letters, [family]).then(() => fontsArrived.notify());
  }, [family, letters]);
}
