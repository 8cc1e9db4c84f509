/*
 * Gives the route its page and the frame around it.
 */
import { NatalSheetFrame } from './natal-sheet-frame.tsx';

export { NatalSheet as default } from './natal-sheet.tsx';
export const frameFor = () => NatalSheetFrame;
