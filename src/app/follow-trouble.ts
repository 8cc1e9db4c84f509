import type { AppServices } from '#services/services.ts';

type Needs = Pick<AppServices, 'accountScope' | 'touchpoints'>;

/** Lets those who ask something of people know when something else went wrong for them. */
export function followTrouble({ accountScope, touchpoints }: Needs): void {
  const { current } = accountScope;
  const note = () => touchpoints?.service.recordFriction();
  // The services of a former account have nothing more to tell.
  const follow = () => {
    const { confidant, sync } = current.value.members;
    confidant.trouble.listen(note);
    sync.trouble.listen(note);
  };
  follow();
  current.listen(follow);
}
