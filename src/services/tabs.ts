/** The four main pages, from left to right. */
const tabNames = ['home', 'shelf', 'hall', 'me'] as const;

export type TabName = (typeof tabNames)[number];
