/** The address that the page was opened by. */
export const pageAddress = (): URL => new URL(location.href);
