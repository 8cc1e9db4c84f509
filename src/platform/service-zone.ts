/** Which of the maker's services the app talks to, and which rules hold for it. */
export type ServiceZone = 'cn' | 'global';
