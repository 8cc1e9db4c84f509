/** What somebody can choose on /standin; the first option holds until then. */
export interface Switch<Option extends string = string> {
  readonly options: readonly Option[];
  value: Option;
}

export const switchOf = <Option extends string>(...options: [Option, ...Option[]]) => ({
  options,
  value: options[0],
});

export function turnSwitch(one: Switch, wanted: string | null): void {
  if (wanted !== null && one.options.includes(wanted)) one.value = wanted;
}
