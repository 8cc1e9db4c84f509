/*
 * Shows the introduction again as a layer that fades in and out, and dismisses that layer when it
 * is done.
 */
import { useLayer } from '#ui/pages/layer-host.tsx';
import type { FrameProps } from '#ui/pages/layer-stack.ts';
import { AppOverlayRoute } from '#ui/pages/page-routes.tsx';
import { FirstRunIntro } from './first-run-intro.tsx';

const fadeMs = 240;

const ReplayFrame = (props: FrameProps) => (
  <AppOverlayRoute {...props} enterMs={fadeMs} exitMs={fadeMs} fade />
);

/**
 * It hands out the same component on every call, so React has no reason to mount the frame anew.
 */
export const frameFor = () => ReplayFrame;

/** The introduction once more, over whatever is open. */
export default function ReplayPage() {
  const layer = useLayer();
  return <FirstRunIntro isReplay onDone={() => layer?.dismiss()} />;
}
