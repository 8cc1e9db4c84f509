import type { AppServices } from '#services/services.ts';

/** Marks the tab that has the letterbox while an important letter waits there. */
export function followLetters({ inbox, shell }: Pick<AppServices, 'inbox' | 'shell'>): void {
  const follow = () => shell.setTabBadge('me', inbox.badge.value.anyUnreadImportant);
  follow();
  inbox.badge.listen(follow);
}
