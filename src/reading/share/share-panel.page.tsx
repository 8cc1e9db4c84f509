/*
 * Shows the share panel in an overlay that fades in over 240 ms and out over 160 ms.
 */
import type { FrameProps } from '#ui/pages/layer-stack.ts';
import { AppOverlayRoute } from '#ui/pages/page-routes.tsx';

export { SharePanel as default } from './share-panel.tsx';

const SharePanelFrame = (props: FrameProps) => (
  <AppOverlayRoute {...props} enterMs={240} exitMs={160} fade />
);

export const frameFor = () => SharePanelFrame;
