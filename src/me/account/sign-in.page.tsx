/*
 * Exports the sign-in sheet as a page, with the tall paper frame it is shown in.
 */
import type { FrameProps } from '#ui/pages/layer-stack.ts';
import { SheetFrame } from '#ui/sheets/sheet-frame.tsx';

export { SignInSheet as default } from './sign-in-sheet.tsx';

const SignInFrame = (props: FrameProps) => <SheetFrame {...props} surface="paper" tall />;
export const frameFor = () => SignInFrame;
