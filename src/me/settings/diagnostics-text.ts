/*
 * Turns the layout and the posture report of a window into plain text, one fact a line. Nothing is
 * measured here: the values come from the caller or are worked out from the layout by the same
 * helpers that name its size class, navigation and posture.
 */
import {
  bodyRect,
  type DeviceLayout,
  devicePostureOf,
  type Edges,
  isHalfOpenLandscape,
  navigationStyleOf,
  widthOf,
  windowSizeClassOf,
} from '#ui/layout/device-layout.ts';
import type { PostureReport } from '#ui/layout/use-device-layout.tsx';

/**
 * Left, top, right, bottom: a top of 24 and a bottom of 16 give '(0, 24, 0, 16)'.
 */
const edges = ({ left, top, right, bottom }: Edges): string =>
  `(${[left, top, right, bottom].join(', ')})`;

interface WindowFacts {
  readonly layout: DeviceLayout;
  readonly report: PostureReport;
  readonly pixelRatio: number;
}

/** What the app knows of its window, a line each, for whoever looks into a complaint. */
export function diagnosticsText({ layout, report, pixelRatio }: WindowFacts): string {
  const { size, padding, displayFeatures, duo, screen } = layout;
  const features = displayFeatures.map(
    ({ kind, bounds }) => `\n  - type: ${kind}, bounds: ${edges(bounds)}`,
  );
  // A hinge or fold is listed only while it is there, so it is always active; a cutout brings its
  // own flag.
  const divisions = [
    ...report.divisions.map(({ isHinge }) => `${isHinge ? 'hinge' : 'fold'}, active: true`),
    ...report.cutouts.map(({ present }) => `cutout, active: ${present}`),
  ];
  // The order of the lines is fixed here. The rail is at least 64 wide: side paddings of 0 and 80
  // make it 80.
  return [
    `size: ${size.width}x${size.height}`,
    `devicePixelRatio: ${pixelRatio}`,
    `padding: ${edges(padding)}`,
    `viewPadding: ${edges(padding)}`,
    features.length > 0 ? `displayFeatures:${features.join('')}` : 'displayFeatures: []',
    `tier: ${windowSizeClassOf(layout)}`,
    `navForm: ${navigationStyleOf(layout)}`,
    `railWidth: ${Math.max(64, padding.left, padding.right)}`,
    `contentWidth: ${widthOf(bodyRect(layout))}`,
    `posture: ${devicePostureOf(layout)}, isTent: ${isHalfOpenLandscape(layout)}`,
    `hinge: ${report.hinge ?? 'none'}, angle: ${report.angle ?? 'none'} deg`,
    `screen: ${screen}`,
    `screenSource: ${report.screenSource}`,
    `isDuo: ${duo.isDuo}`,
    `duoSource: ${duo.duoSource}`,
    `divisions: ${divisions.join('; ')}`,
  ].join('\n');
}
