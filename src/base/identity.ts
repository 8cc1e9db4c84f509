const numbers = new WeakMap<object, number>();
let last = 0;

/** A number that the same object always has, and no other one. */
export function identityOf(thing: object): number {
  const number = numbers.get(thing) ?? ++last;
  numbers.set(thing, number);
  return number;
}
