import type { LegalDocumentKind } from '#l10n/text-sets.ts';
import type { LayerStack } from '#ui/pages/layer-stack.ts';
import { openLink } from '#ui/sheets/open-link.ts';
import { openRoute } from './routes.ts';
import type { AppServices } from './services.ts';

type Sources = Pick<AppServices, 'zone' | 'legalInfo'>;
type Sites = Pick<typeof __MAKER__, 'site' | 'chinaSite'>;

/** A page of one of the maker's web sites; nothing where the build doesn't name the site. */
export const pageOf = (site: string | undefined, path: string): string | undefined =>
  site && `${site.replace(/\/+$/, '')}/${path}/`;

/** Where a document stands on the web. */
export function legalWebAddress(
  kind: LegalDocumentKind,
  { zone, legalInfo }: Sources,
  { site, chinaSite }: Sites = __MAKER__,
): string | undefined {
  if (kind === 'tokushoho') return pageOf(site, 'ja/tokushoho');
  if (zone !== 'cn') return pageOf(site, kind);
  const { privacyUrl, termsUrl } = legalInfo.value;
  const told = kind === 'privacy' ? privacyUrl : termsUrl;
  return told ?? pageOf(chinaSite, `legal/${kind}`);
}

/** In the China zone documents are read on the web, if they are there. */
export function openLegalPage(
  kind: LegalDocumentKind,
  services: Sources,
  layers?: LayerStack,
): void {
  const address = services.zone === 'cn' ? legalWebAddress(kind, services) : undefined;
  if (address) openLink(address);
  else void openRoute('legal', { kind }, { layers });
}
