/** Who runs the service in a region, and where its papers are; a manifest may tell. */
export interface LegalInfo {
  readonly operator?: string | undefined;
  readonly privacyUrl?: string | undefined;
  readonly termsUrl?: string | undefined;
  readonly icpFiling?: string | undefined;
}
