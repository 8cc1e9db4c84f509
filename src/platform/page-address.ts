const openedBy = globalThis.location?.href;

/** As it was before the app tidied it. */
export const firstPageAddress = (): URL => new URL(openedBy);

/** The address of the page as it is now. */
export const pageAddress = (): URL => new URL(location.href);
