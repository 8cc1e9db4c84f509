const wholeNumber = /^[+-]?\d+$/;

/** Below, at or above 0 as the first version is older, equal or newer: 1.10 is newer than 1.9. */
export function compareVersions(first: string, second: string): number {
  const ours = first.split(/[.-]/);
  const theirs = second.split(/[.-]/);
  for (let place = 0; place < Math.min(ours.length, theirs.length); place += 1) {
    const [our, their] = [ours[place]!, theirs[place]!];
    if (our === their) continue;
    const inNumbers = wholeNumber.test(our) && wholeNumber.test(their);
    const difference = inNumbers ? Number(our) - Number(their) : our < their ? -1 : 1;
    if (difference !== 0) return Math.sign(difference);
  }
  return Math.sign(ours.length - theirs.length);
}
