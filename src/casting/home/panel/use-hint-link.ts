/*
 * Turns a guidance target into the action that a tap on the hint should run, or into undefined
 * where there is nowhere to go. Some ways only steer the home screen or the tabs; the two natal
 * ones wait for another page and then refresh the dial's sign.
 */
import type { GuidanceTarget } from '#guidance/choose-guidance.ts';
import { openNatalPage } from '#services/natal-page.ts';
import { useServices } from '#services/use-services.ts';
import { useBirthEntry } from '../inputs/use-birth-entry.ts';
import { useHome } from './home-context.ts';

/** Where the hint's words lead; nothing where they only say something. */
export function useHintLink(target: GuidanceTarget): (() => Promise<void>) | undefined {
  const home = useHome();
  const { shell, sound } = useServices();
  const enterBirth = useBirthEntry();
  const { hints } = home;
  // The Record type makes the compiler ask for an entry for each target, so a new one can't be
  // forgotten.
  const ways: Readonly<Record<GuidanceTarget, (() => Promise<void>) | undefined>> = {
    none: undefined,
    async signs() {
      shell.goToTab('shelf');
    },
    async signBack() {
      home.followGuidance({ face: 'back' });
    },
    async textQuestion() {
      hints.noteTap();
      home.chooseCastMethod('text');
    },
    async natalEdit() {
      // The rule is kept from before the wait and counts as complete only if the birth entry
      // reports success; the refresh below follows either way.
      const rule = hints.noteTap();
      if (await enterBirth()) hints.engine.recordComplete(rule);
      home.refreshDialSign({ recheckMethod: true });
    },
    async natalView() {
      sound.selectionHaptic();
      hints.noteTap();
      await openNatalPage();
      home.refreshDialSign({ recheckMethod: true });
    },
  };
  return ways[target];
}
