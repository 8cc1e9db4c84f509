import { type ReactNode, useEffect } from 'react';
import { useNotifyInvite } from '#services/notify-invite.tsx';
import { useServices } from '#services/use-services.ts';
import type { SignFaceState } from './sign-face-state.ts';

const afterSealMs = 1500;

interface InviteAfterSeal {
  readonly signId: string;
  readonly face: SignFaceState;
  /** Both faces are seen, and the card isn't turned. */
  readonly isSideBySide?: boolean;
}

/** Invites people to be reminded a moment after they have sealed an action on the card. */
export function useInviteAfterSeal({ signId, face, isSideBySide }: InviteAfterSeal): ReactNode {
  const { lastDoneAction } = useServices().readings;
  const { invite, showNotifyInvite, dismissNotifyInvite } = useNotifyInvite('sealLanded');
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    const stop = lastDoneAction.listen(() => {
      clearTimeout(timer);
      if (lastDoneAction.value?.sign.id !== signId) return;
      timer = setTimeout(() => {
        if ((face.showsBack || isSideBySide) && !face.noteIsOpen) showNotifyInvite();
      }, afterSealMs);
    });
    return () => {
      stop();
      clearTimeout(timer);
      dismissNotifyInvite();
    };
  }, [lastDoneAction, signId, face, isSideBySide, showNotifyInvite, dismissNotifyInvite]);
  return invite;
}
