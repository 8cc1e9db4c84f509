import type { AppServices } from '#services/services.ts';
import { shouldShowIntro } from './introduction-seen.ts';

/** Fetched only for somebody new, or to be seen once more. */
export const loadIntroduction = () => import('./introduction/first-run-intro.tsx');

/** Shows the introduction to somebody new, until their settings tell that they know the app. */
export function followIntroduction(services: AppServices): void {
  const { settings, readings, shell, touchpoints } = services;
  shell.isIntroducing.value = shouldShowIntro(services);
  if (!shell.isIntroducing.value) return;
  const look = () => {
    if (shell.isIntroducing.value && !shouldShowIntro(services)) shell.isIntroducing.value = false;
  };
  const stops = [
    touchpoints?.service.hold('onboarding') ?? (() => {}),
    settings.preferences.changes.listen(look),
    settings.recordsRevision.listen(look),
    settings.scopeNotifier.listen(look),
    readings.changes.listen(look),
  ];
  const stop = shell.isIntroducing.listen(() => {
    for (const end of [...stops, stop]) end();
  });
}
