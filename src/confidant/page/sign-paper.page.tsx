/*
 * Draws the paper of a sign, as AskPaper where the region's features include asking and as
 * SignPaperView elsewhere, and provides the frame around it. The choice follows regionFeatures, so
 * it can change while the page is open.
 */
import { SignPaperRoute } from '#reading/paper/sign-paper-route.tsx';
import { SignPaperView } from '#reading/paper/sign-paper-view.tsx';
import type { SignPaperArgs } from '#services/sign-paper-args.ts';
import { useServices } from '#services/use-services.ts';
import type { FrameProps } from '#ui/pages/layer-stack.ts';
import { useValue } from '#ui/use-value.ts';
import { AskPaper } from './ask-paper.tsx';

/** The paper on which a sign is read, and asked about where that is offered. */
export default function SignPaperPage(args: SignPaperArgs) {
  const { ask } = useValue(useServices().regionFeatures);
  return ask ? <AskPaper {...args} /> : <SignPaperView {...args} />;
}

/**
 * Without a picture the result is that missing value itself, not a frame.
 */
export const frameFor = ({ sign, picture }: SignPaperArgs) =>
  picture &&
  ((props: FrameProps) => <SignPaperRoute {...props} signId={sign.id} picture={picture} />);
