/*
 * Props for the `legal` page, whose one field picks the document.
 */
import type { LegalDocumentKind } from '#l10n/text-sets.ts';

export interface LegalDocumentArgs {
  readonly kind: LegalDocumentKind;
}
