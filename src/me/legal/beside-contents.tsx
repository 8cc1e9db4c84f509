/*
 * Shows a legal text in two panes, the headings in one and the scrolling text in the other.
 * BesideContents joins them through useCurrentHeading: scrolling the text calls note, and the
 * resulting current marks a row in Contents, while a tap on a row goes back through goTo. Both
 * panes work on the same sections, so a heading is known by its place among them.
 */
import { type RefObject, useEffect, useRef } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { SettingsPage } from '#ui/controls/settings/settings-page.tsx';
import { SettingsNavRow, SettingsSection } from '#ui/controls/settings/settings-rows.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { Icon } from '#ui/icons/icon.tsx';
import { AdaptiveSplit } from '#ui/layout/adaptive-split.tsx';
import styles from './legal.module.css';
import { LegalBody } from './legal-body.tsx';
import type { LegalText } from './read-legal-text.ts';
import { useCurrentHeading } from './use-current-heading.ts';
import { type ReadingPlace, useKeptPlace } from './use-kept-place.ts';

interface BesideContentsProps {
  readonly title: string;
  readonly text: LegalText;
  readonly language: string;
  /**
   * Belongs to the caller, so the reading place outlives this component when the page changes to
   * its narrow layout.
   */
  readonly place: RefObject<ReadingPlace | undefined>;
  /**
   * Undefined where the document has no web address; the button for the browser is then left out.
   */
  readonly onWeb: (() => void) | undefined;
}

/** The text, and beside it the headings, of which the one being read is marked. */
export function BesideContents(props: BesideContentsProps) {
  const { text, title, language, place } = props;
  const scroller = useRef<HTMLElement>(null);
  const { current, note, goTo } = useCurrentHeading(scroller);
  return (
    <div className={styles.ground}>
      <AdaptiveSplit
        kind="reading"
        first={<Contents {...props} current={current} onHeading={goTo} />}
        second={<TextPane {...{ text, title, language, place, scroller }} onScroll={note} />}
      />
    </div>
  );
}

interface ContentsProps extends BesideContentsProps {
  readonly current: number;
  /**
   * Gets the place of the tapped heading among the sections, counted from 0.
   */
  readonly onHeading: (place: number) => void;
}

/**
 * The legal text is called document in here, because the translating function takes the name text.
 */
function Contents({ title, text: document, language, onWeb, current, onHeading }: ContentsProps) {
  const text = useText();
  const type = useType();
  const list = useRef<HTMLDivElement>(null);
  // The heading that the list was last scrolled for. It starts as the current one, so the effect
  // does nothing on mount; scrolling at once could push the title out of view.
  const marked = useRef(current);
  useEffect(() => {
    // The page begins with its title.
    if (marked.current === current) return;
    marked.current = current;
    // Effects run after the page is updated, so the mark is already on the new row. With 'nearest'
    // a row in full view stays where it is, and another one moves only as far as it must.
    list.current?.querySelector('[aria-current]')?.scrollIntoView({ block: 'nearest' });
  }, [current]);
  return (
    <SettingsPage title={title} backLabel={text('backAction')}>
      {document.lead && (
        <p className={styles.lead} style={type.plain(12, { height: 1.6 })} lang={language}>
          <bdi>{document.lead}</bdi>
        </p>
      )}
      <div ref={list}>
        <SettingsSection>
          {document.sections.map(({ heading }, place) => (
            <SettingsNavRow
              key={place}
              title={heading}
              titleLanguage={language}
              titleStyle={{
                ...type.plain(13),
                color: place === current ? 'var(--accent)' : 'var(--ink-secondary)',
              }}
              selected={place === current}
              testId={`legal-toc-${place}`}
              onTap={() => onHeading(place)}
            />
          ))}
        </SettingsSection>
      </div>
      {onWeb && (
        <Pressable
          className={styles.web}
          style={type.plain(12)}
          testId="legal-open-web-button"
          onTap={onWeb}
        >
          <Icon name="browser" size={18} />
          {text('openInBrowser')}
        </Pressable>
      )}
    </SettingsPage>
  );
}

/**
 * The button for the browser stands in the contents pane, so this one has no use for onWeb.
 */
interface TextPaneProps extends Omit<BesideContentsProps, 'onWeb'> {
  readonly scroller: RefObject<HTMLElement | null>;
  readonly onScroll: () => void;
}

/**
 * Omits the lead, since Contents already shows it above the headings. The section itself scrolls,
 * and takes the focus so that keys can do it too.
 */
function TextPane({ title, text, language, place, scroller, onScroll }: TextPaneProps) {
  const type = useType();
  const body = useRef<HTMLDivElement>(null);
  useKeptPlace(body, place);
  return (
    <section
      ref={scroller}
      className={styles.scroller}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys scroll it
      tabIndex={0}
      aria-label={title}
      data-testid="legal-body-scroll"
      onScroll={onScroll}
    >
      <div ref={body}>
        <LegalBody
          text={text}
          language={language}
          withoutLead
          style={type.plain(14, { height: 1.8 })}
          headingStyle={type.plain(20, { weight: 600, height: 1.5, em: 0.01 })}
        />
      </div>
    </section>
  );
}
