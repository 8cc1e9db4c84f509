let moves = 0;

/** The user goes elsewhere: to another page, to another tab, or back. */
export function noteMove(): void {
  moves += 1;
}

/** To compare with later: whether the user has gone elsewhere meanwhile. */
export const movesSoFar = (): number => moves;
