import { SignPaperRoute } from '#reading/paper/sign-paper-route.tsx';
import type { SignPaperArgs } from '#services/sign-paper-args.ts';
import type { FrameProps } from '#ui/pages/layer-stack.ts';

export { SignPaperView as default } from '#reading/paper/sign-paper-view.tsx';

export const frameFor = ({ sign, picture }: SignPaperArgs) =>
  picture &&
  ((props: FrameProps) => <SignPaperRoute {...props} signId={sign.id} picture={picture} />);
