import {
  type ComponentType,
  createContext,
  type ReactNode,
  useCallback,
  useContext,
  useRef,
  useState,
} from 'react';
import { useMotionSettings } from '#ui/motion/activity.tsx';
import type { NotifyInviteSite } from './reminders.ts';
import { useServices } from './use-services.ts';

interface NotifyInviteProps {
  readonly site: NotifyInviteSite;
  readonly onClosed: () => void;
}

/** The app puts in here what invites people to be reminded, for pages that have a place for it. */
export const NotifyInviteScope = createContext<ComponentType<NotifyInviteProps>>(() => null);

interface NotifyInvite {
  /** Goes where the invitation stands in the order of the page. */
  readonly invite: ReactNode;
  /** Invites people if they may be interrupted now, and tells whether it did. */
  readonly showNotifyInvite: () => boolean;
  readonly dismissNotifyInvite: () => void;
}

export function useNotifyInvite(site: NotifyInviteSite): NotifyInvite {
  const { reminders } = useServices();
  const Invite = useContext(NotifyInviteScope);
  const [isShown, setShown] = useState(false);
  const isOnTop = useRef(true);
  isOnTop.current = useMotionSettings().onTop;
  const showNotifyInvite = useCallback(() => {
    const isShowing = isOnTop.current && reminders?.claimInvite(site) === true;
    if (isShowing) setShown(true);
    return isShowing;
  }, [reminders, site]);
  const dismissNotifyInvite = useCallback(() => setShown(false), []);
  return {
    invite: isShown && <Invite site={site} onClosed={dismissNotifyInvite} />,
    showNotifyInvite,
    dismissNotifyInvite,
  };
}
