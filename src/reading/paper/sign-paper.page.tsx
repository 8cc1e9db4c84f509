/*
 * Supplies the sign paper as a page component, together with the frame it opens in.
 */
import type { SignPaperArgs } from '#services/sign-paper-args.ts';
import type { FrameProps } from '#ui/pages/layer-stack.ts';
import { SignPaperRoute } from './sign-paper-route.tsx';

export { SignPaperView as default } from './sign-paper-view.tsx';

/**
 * Without a picture no frame is returned; with one, the frame closes over it and the sign's id.
 */
export const frameFor = ({ sign, picture }: SignPaperArgs) =>
  picture &&
  ((props: FrameProps) => <SignPaperRoute {...props} signId={sign.id} picture={picture} />);
