/**
 * Limits themes to six words; each hexagram carries two.
 */
export type HexagramTheme = 'advance' | 'clarify' | 'connect' | 'create' | 'discover' | 'rest';
