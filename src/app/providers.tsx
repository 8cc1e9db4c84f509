/*
 * Starts the work that goes on behind the screens and wraps the children in the contexts they
 * read. Whatever each starter hands back goes to React as that effect's cleanup, so a new services
 * object ends the old run before the next begins. Services lie outermost, then posture, skin and
 * language, so what is further in can read what is further out.
 */
import { type ReactNode, useCallback, useEffect, useMemo } from 'react';
import { NotifyInvite } from '#notify/reminders/notify-invite.tsx';
import { NotifyInviteScope } from '#services/notify-invite.tsx';
import type { AppServices } from '#services/services.ts';
import { ServicesContext } from '#services/use-services.ts';
import { StampHold } from '#ui/controls/glyph-ring.tsx';
import { PostureScope, postureReportOf } from '#ui/layout/use-device-layout.tsx';
import { SkinScope } from '#ui/skin/use-skin.ts';
import { useValue } from '#ui/use-value.ts';
import { computeKeptSigns } from './compute-kept-signs.ts';
import { followAccount } from './follow-account.ts';
import { followChallenges } from './follow-challenges.ts';
import { followData } from './follow-data.ts';
import { followReturnedSigns } from './follow-returned-signs.ts';
import { LanguageProvider } from './language-provider.tsx';
import { usePageLook } from './page-look.ts';

interface ProvidersProps {
  readonly services: AppServices;
  readonly children: ReactNode;
}

/** What every screen may expect around it, in the app and in the catalogue alike. */
export function Providers({ services, children }: ProvidersProps) {
  useEffect(() => followAccount(services), [services]);
  useEffect(() => followData(services), [services]);
  useEffect(() => followChallenges(services), [services]);
  useEffect(() => followReturnedSigns(services), [services]);
  useEffect(() => services.touchpoints?.begin(), [services]);
  useEffect(() => computeKeptSigns(services), [services]);
  // The answer is a function even without touchpoints, so whoever holds the stamp can let go
  // without asking first. It stays the same function until the services change, which keeps
  // readers of StampHold from being drawn again for nothing.
  const holdForStamp = useCallback(
    () => services.touchpoints?.service.hold('seal_stamp') ?? (() => {}),
    [services],
  );
  const posture = useValue(services.platform.posture.state);
  // Worked out only when the posture changes, so other draws hand the scope the same value.
  const postureReport = useMemo(() => postureReportOf(posture), [posture]);
  return (
    <ServicesContext value={services}>
      <PostureScope value={postureReport}>
        <SkinScope value={services.appearance.skin}>
          <LanguageProvider device={services.platform.locale}>
            <PageLook services={services} />
            <StampHold value={holdForStamp}>
              <NotifyInviteScope value={NotifyInvite}>{children}</NotifyInviteScope>
            </StampHold>
          </LanguageProvider>
        </SkinScope>
      </PostureScope>
    </ServicesContext>
  );
}

/**
 * Draws nothing, but has to be a component: its hook runs below the skin and language scopes,
 * which a hook called in Providers itself would not see.
 */
function PageLook({ services }: { readonly services: AppServices }) {
  usePageLook(services.appearance);
  return null;
}
