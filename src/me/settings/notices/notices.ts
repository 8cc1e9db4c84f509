/** What we owe to others, as the about page lists it. */
export interface Notice {
  /**
   * Products that share one text stand together and are joined into one title.
   */
  readonly products: readonly string[];
  /**
   * Plain text; line breaks are part of it.
   */
  readonly text: string;
}

/**
 * Kept by hand, because `packageNotices` knows nothing but npm packages. Data or a typeface that
 * comes in another way has to be entered here.
 */
const dataNotices: readonly Notice[] = [
  {
    products: [
      'HYG Database v4.1',
      'Stellarium Chinese skyculture v25.4',
      'Stellarium Chinese Sky Culture & HYG Database (28 Mansions)',
    ],
    text: [
      'Star positions and proper motions: HYG Database v4.1.',
      'Identities of the Chinese lunar mansions: Chinese skyculture of Stellarium 25.4.',
      'Adapted: 28 rows selected by HIP number, right ascension converted from hours to degrees, proper motions kept, mean coordinates of date computed.',
      'Licence: CC BY-SA 4.0.',
    ].join('\n'),
  },
  {
    products: ['GeoNames', 'World Magnetic Model (WMM2025)'],
    text: [
      'City data: GeoNames, CC BY 4.0. Adapted: towns selected, and their names brought together.',
      'Geomagnetic model: World Magnetic Model 2025, NOAA National Centers for Environmental Information and British Geological Survey.',
    ].join('\n'),
  },
  {
    products: ['Unicode CLDR'],
    text: 'Names of countries and time zones: Unicode CLDR, Unicode License v3.',
  },
  {
    products: ['TW-Kai'],
    text: 'A rare character of the old books: TW-Kai, National Development Council of Taiwan, Open Government Data License 1.0.',
  },
];

/** Read only when somebody wants to see them. */
export async function appNotices(): Promise<readonly Notice[]> {
  // The import waits until the first call, so the long licence texts can stay out of the code
  // loaded at the start. It rejects if that part can't be fetched, and the caller has to deal with
  // this.
  const { default: packageNotices } = await import('virtual:package-notices');
  // The notices kept by hand come first.
  return [...dataNotices, ...packageNotices];
}
