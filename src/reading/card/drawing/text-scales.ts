/** The text sizes to try on a card, from the one that the user has set down to the card's own. */
export function candidateTextScales(wanted: number): readonly number[] {
  const scales = [wanted];
  for (let scale = Math.ceil(10 * wanted) / 10 - 0.1; scale > 1.001; scale -= 0.1)
    scales.push(Math.round(10 * scale) / 10);
  return wanted > 1 ? [...scales, 1] : scales;
}
