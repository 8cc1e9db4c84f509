/*
 * Shows the legal document of the given kind. The loaded file and the facts about this app go
 * through readLegalText, and the result is drawn by BesideContents in a wide landscape view, else
 * by LegalBody. Waiting, failure and the narrow layout share the SettingsPage at the end, so the
 * title and the way to the browser are there before the text is.
 */
import { type ReactNode, type RefObject, useRef } from 'react';
import { contentAddressIn } from '#backend/content/content-address.ts';
import type { FixedMessageKey } from '#l10n/text.ts';
import type { LegalDocumentKind } from '#l10n/text-sets.ts';
import { useText } from '#l10n/use-text.tsx';
import type { LegalDocumentArgs } from '#services/legal-args.ts';
import { legalWebAddress } from '#services/legal-documents.ts';
import { useServices } from '#services/use-services.ts';
import { IconButton } from '#ui/controls/icon-button.tsx';
import { SettingsPage } from '#ui/controls/settings/settings-page.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { useIsWideLandscapeView } from '#ui/layout/use-device-layout.tsx';
import { openLink } from '#ui/sheets/open-link.ts';
import { useValue } from '#ui/use-value.ts';
import { BesideContents } from './beside-contents.tsx';
import styles from './legal.module.css';
import { LegalBody } from './legal-body.tsx';
import { legalFactsIn } from './legal-facts.ts';
import { readLegalText } from './read-legal-text.ts';
import { type ReadingPlace, useKeptPlace } from './use-kept-place.ts';
import { useLegalTexts } from './use-legal-texts.ts';

/**
 * Being a full Record, it fails to compile when a new kind of document has no title.
 */
const titles: Readonly<Record<LegalDocumentKind, FixedMessageKey>> = {
  privacy: 'privacyPolicy',
  terms: 'termsOfUseLink',
  tokushoho: 'legalCommercialDisclosure',
};

/** What people agree to, with a list of its headings beside it where there is room. */
export default function LegalPage({ kind }: LegalDocumentArgs) {
  const text = useText();
  const type = useType();
  const services = useServices();
  const isWide = useIsWideLandscapeView();
  const info = useValue(services.legalInfo);
  const texts = useLegalTexts();
  // Kept above both layouts, so that turning the device, which replaces one with the other,
  // doesn't lose the place. Nothing is drawn from it, so a ref does and no state is needed.
  const place = useRef<ReadingPlace>(undefined);
  const title = text(titles[kind]);
  const address = legalWebAddress(kind, services);
  // Stays undefined without an address, which is how both layouts know to leave out their button.
  const onWeb = address === undefined ? undefined : () => openLink(address);

  let content: ReactNode;
  if (texts === undefined) {
    content = <div role="progressbar" aria-label={title} className={styles.waiting} />;
  } else if (texts === 'failed') {
    content = (
      <p role="alert" className={styles.note} style={type.plain(14, { height: 1.6 })}>
        {text('documentLoadFailed')}
      </p>
    );
  } else {
    const { language, text: file } = texts[kind];
    // These facts decide which sentences remain. In the zone 'cn', for example, hasReports is
    // false, legalFactsIn leaves reports undefined, and what depends on it is dropped. The
    // language is that of the loaded text, so that country and months read as part of it.
    const facts = legalFactsIn(language, {
      operator: info.operator,
      hasFeedback: services.feedback !== undefined,
      hasReports: services.zone !== 'cn',
      loadsTexts: contentAddressIn(services.zone) !== '',
      hasCrashReports: services.telemetry.takesErrors,
    });
    const document = { language, text: readLegalText(file, facts) };
    // Returns here because BesideContents brings its own SettingsPage and browser button, which
    // would otherwise be nested in the ones below.
    if (isWide) return <BesideContents {...document} {...{ title, place, onWeb }} />;
    content = (
      <PlacedText place={place}>
        <LegalBody
          {...document}
          style={type.plain(14, { height: 1.6 })}
          headingStyle={type.plain(17, { weight: 600, height: 1.5 })}
        />
      </PlacedText>
    );
  }
  return (
    <SettingsPage
      title={title}
      actions={
        onWeb && (
          <IconButton
            icon="browser"
            label={text('openInBrowser')}
            testId="legal-open-web-button"
            onTap={onWeb}
          />
        )
      }
    >
      {content}
    </SettingsPage>
  );
}

interface PlacedTextProps {
  readonly place: RefObject<ReadingPlace | undefined>;
  readonly children: ReactNode;
}

/**
 * A component of its own because useKeptPlace is a hook: LegalPage can't call it in a branch, and
 * here it starts only when there is a text to measure.
 */
function PlacedText({ place, children }: PlacedTextProps) {
  const text = useRef<HTMLDivElement>(null);
  useKeptPlace(text, place);
  return <div ref={text}>{children}</div>;
}
