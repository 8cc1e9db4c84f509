/*
 * Shows one legal document in Chinese above the consent question. The texts are loaded after the
 * first drawing, so the heading and the close button are there at once, and the body or a notice
 * of failure follows.
 */
import { useEffect, useRef, useState } from 'react';
import { loadTextSet } from '#l10n/load-text.ts';
import type { LegalDocumentKind, LegalTexts } from '#l10n/text-sets.ts';
import { LegalBody } from '#me/legal/legal-body.tsx';
import { legalFactsIn } from '#me/legal/legal-facts.ts';
import { readLegalText } from '#me/legal/read-legal-text.ts';
import { IconButton } from '#ui/controls/icon-button.tsx';
import styles from './consent-sheet.module.css';
import { consentTexts } from './consent-texts.data.ts';

interface ConsentDocumentProps {
  readonly kind: LegalDocumentKind;
  readonly onClose: () => void;
}

/** A document in full, over the question whether people agree to it. */
export function ConsentDocument({ kind, onClose }: ConsentDocumentProps) {
  // Undefined while the texts are on their way, so neither body nor alert is shown yet.
  const [texts, setTexts] = useState<LegalTexts | 'failed'>();
  const title = useRef<HTMLHeadingElement>(null);
  useEffect(() => {
    loadTextSet('legal', 'zh').then(setTexts, () => setTexts('failed'));
    // Must be read before the title takes the focus. The way back waits a frame, because the sheet
    // below is inert while a document is open and can't take focus until that is lifted.
    const opener = document.activeElement;
    title.current?.focus({ preventScroll: true });
    return () => {
      if (opener instanceof HTMLElement)
        requestAnimationFrame(() => opener.focus({ preventScroll: true }));
    };
  }, []);
  // The slice takes the title marks off the heading: 《用户协议》 becomes 用户协议.
  return (
    <article className={styles.document} data-testid="cn-consent-document">
      <div className={styles.column}>
        <IconButton
          icon="close"
          label={consentTexts.close}
          className={styles.close}
          onTap={onClose}
        />
        <h1 ref={title} tabIndex={-1}>
          {consentTexts[kind === 'terms' ? 'terms' : 'privacy'].slice(1, -1)}
        </h1>
        {texts === 'failed' && <p role="alert">{consentTexts.loadFailed}</p>}
        {texts && texts !== 'failed' && (
          <LegalBody
            language="zh"
            text={readLegalText(texts[kind].text, legalFactsIn('zh-Hans'))}
            headingStyle={{ fontSize: '1.2em', fontWeight: 600, lineHeight: 1.5 }}
          />
        )}
      </div>
    </article>
  );
}
