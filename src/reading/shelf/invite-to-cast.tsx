/*
 * Draws a tappable invitation that switches the shell to the home tab. Its brief and its full form
 * share that tap but differ in class, test id, words and sparkle: the brief one has a sparkle of
 * 44 pixels at any layout, the full one a sparkle of 48 only in a wide landscape view.
 */
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { useIsWideLandscapeView } from '#ui/layout/use-device-layout.tsx';
import styles from './invite-to-cast.module.css';

/** Leads from an empty place on the shelf to where signs are cast. */
export function InviteToCast({ brief = false }: { readonly brief?: boolean }) {
  const text = useText();
  const type = useType();
  const { shell } = useServices();
  // Read even where brief makes it irrelevant, as React needs the same hooks in the same order on
  // each render.
  const isWide = useIsWideLandscapeView();
  return (
    <Pressable
      className={brief ? styles.brief : styles.empty}
      style={type.plain(13, { em: 0.14, height: 1.5 })}
      radius={8}
      testId={brief ? 'shelf-cast' : 'shelf-empty'}
      onTap={() => shell.goToTab('home')}
    >
      {(brief || isWide) && <Sparkle size={brief ? 44 : 48} />}
      {text(brief ? 'castACard' : 'shelfEmptyAll')}
    </Pressable>
  );
}

/**
 * Takes its colour from the CSS color in force, and stays hidden from screen readers, which have
 * the words beside it.
 */
const Sparkle = ({ size }: { readonly size: number }) => (
  <svg className={styles.sparkle} width={size} height={size} viewBox="0 0 24 24" aria-hidden="true">
    <path
      d="M11 4c.6 4.7 2.8 6.9 7.5 7.5C13.800 12.100 11.600 14.300 11 19c-.6-4.700-2.800-6.900-7.500-7.500C8.200 10.900 10.400 8.700 11 4ZM19 3.500c.2 1.600.9 2.300 2.500 2.500-1.600.2-2.300.9-2.500 2.500-.2-1.600-.9-2.300-2.500-2.500 1.600-.2 2.300-.9 2.500-2.500Z"
      fill="currentColor"
    />
  </svg>
);
