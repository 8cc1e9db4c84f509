/*
 * Shows one highlight of a release as a title and a text, with a picture and a link where it has
 * them. The art name is looked up among images known at build time, and a missing or broken
 * picture leaves just the words. A tap on the link hands its address to the caller.
 */
import { useState } from 'react';
import type { ReleaseHighlight } from '#backend/manifest/release-feed.ts';
import { useText } from '#l10n/use-text.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import styles from './news.module.css';

/**
 * Eager, so the lookup needs no waiting: the keys are the paths as written here, the values the
 * pictures' URLs.
 */
const pictures = import.meta.glob<string>('../../../assets/touchpoints/art/*.png', {
  query: '?url',
  import: 'default',
  eager: true,
});

/**
 * A name without a file gives undefined, so no image is rendered. 'dial' would be looked for as
 * '../../../assets/touchpoints/art/dial.png'.
 */
const pictureNamed = (name: string | undefined): string | undefined =>
  name && pictures[`../../../assets/touchpoints/art/${name}.png`];

interface ReleaseHighlightRowProps {
  readonly highlight: ReleaseHighlight;
  /** Called with the link, which the row only shows where there is one. */
  readonly onOpen: (deepLink: string) => void;
}

/** One thing that a release brought, with a small picture and the way there. */
export function ReleaseHighlightRow({ highlight, onOpen }: ReleaseHighlightRowProps) {
  const { title, body, art, deepLink } = highlight;
  const text = useText();
  const type = useType();
  // Set when the picture fails to load, and not reset while the row stays mounted.
  const [isLost, setLost] = useState(false);
  const picture = pictureNamed(art);
  return (
    <div className={styles.highlight}>
      {picture && !isLost && (
        <img className={styles.art} src={picture} alt="" onError={() => setLost(true)} />
      )}
      <div className={styles.words}>
        <h3 className={styles.highlightTitle} style={type.plain(15, { weight: 600, height: 1.35 })}>
          <bdi>{title}</bdi>
        </h3>
        <p className={styles.highlightBody} style={type.plain(13, { height: 1.45 })}>
          <bdi>{body}</bdi>
        </p>
        {deepLink && (
          <Pressable
            className={styles.link}
            style={type.plain(12, { weight: 500 })}
            aria-label={`${text('viewLinkAction')} ${title}`}
            testId="highlight-link"
            onTap={() => onOpen(deepLink)}
          >
            {text('viewLinkAction')}
          </Pressable>
        )}
      </div>
    </div>
  );
}
