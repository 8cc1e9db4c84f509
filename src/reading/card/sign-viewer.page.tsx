import type { SignViewerArgs } from '#services/sign-viewer.ts';
import { BackButton } from '#ui/controls/icon-button.tsx';

/** Shows signs as cards over the page that they were opened from. */
export default function SignViewerPage({ sign }: SignViewerArgs) {
  return (
    <main>
      <BackButton />
      <h1>{sign.content.transition}</h1>
    </main>
  );
}
