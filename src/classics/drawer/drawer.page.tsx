/*
 * Pairs the drawer's content with the frame that it is shown in.
 */
import { DrawerFrame } from './drawer-frame.tsx';

export { ClassicsDrawer as default } from './classics-drawer.tsx';

export const frameFor = () => DrawerFrame;
