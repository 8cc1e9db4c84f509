/*
 * Pairs the feedback sheet with its frame; the frame is made once, so its identity stays stable
 * between renders.
 */
import type { FrameProps } from '#ui/pages/layer-stack.ts';
import { SheetFrame } from '#ui/sheets/sheet-frame.tsx';

export { FeedbackSheet as default } from './feedback-sheet.tsx';

const FeedbackFrame = (props: FrameProps) => <SheetFrame {...props} surface="paper" tall />;
export const frameFor = () => FeedbackFrame;
