import type { AppServices } from '#services/services.ts';

type Needs = Pick<AppServices, 'accountScope' | 'touchpoints'>;

/** Lets those who ask something of people know when a question of theirs went wrong. */
export function followQuestions({ accountScope, touchpoints }: Needs): void {
  const { current } = accountScope;
  // The client of a former account has nothing more to tell.
  const follow = () =>
    current.value.members.confidant.trouble.listen(() => touchpoints?.service.recordFriction());
  follow();
  current.listen(follow);
}
