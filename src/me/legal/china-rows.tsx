/*
 * Provides the settings rows of the China zone. ChinaRows links to the prescribed lists and offers
 * to withdraw consent: withdraw asks through WithdrawDialog, has the withdrawal kept and then
 * restarts the app. ChinaDetails stands apart from this and shows the operator and the filing
 * number.
 */
import { withdrawConsent } from '#platform/zone-consent.ts';
import { keepChange } from '#services/keep-change.ts';
import { pageOf } from '#services/legal-documents.ts';
import type { AppServices } from '#services/services.ts';
import { useServices } from '#services/use-services.ts';
import { SettingsNavRow, type SettingsNavRowProps } from '#ui/controls/settings/settings-rows.tsx';
import { DialogCard, pushDialogRoute } from '#ui/sheets/confirm-dialog.tsx';
import { openLink } from '#ui/sheets/open-link.ts';
import { DialogButton } from '#ui/sheets/sheet-controls.tsx';
import { useValue } from '#ui/use-value.ts';
import { chinaTexts, filingLookup } from './china-rows.data.ts';

/**
 * The language comes before the spread, so a row that passes its own titleLanguage overrides it.
 */
const ChineseRow = (row: SettingsNavRowProps) => (
  <SettingsNavRow titleLanguage="zh-Hans" {...row} />
);

/** What the settings have in the China zone alone. */
export function ChinaRows() {
  const services = useServices();
  return (
    <>
      {Object.entries(chinaTexts.lists).map(([name, title]) => {
        // The key of a list is also the end of its address: sdk leads to legal/sdk. A list without
        // an address gets no row.
        const address = pageOf(__MAKER__.chinaSite, `legal/${name}`);
        return (
          address && <ChineseRow key={name} title={title} chevron onTap={() => openLink(address)} />
        );
      })}
      <ChineseRow
        title={chinaTexts.withdraw}
        testId="settings-withdraw-consent"
        onTap={() => void withdraw(services)}
      />
    </>
  );
}

/**
 * The order matters: the restart comes only once keepChange reports success, so that the new start
 * finds the consent withdrawn.
 */
async function withdraw({ platform }: AppServices): Promise<void> {
  const options = { screen: 'consentWithdraw' } as const;
  // Only a plain true goes on. The cancel button gives false, and a dialog closed without a value
  // ends here as well.
  if ((await pushDialogRoute<boolean>(<WithdrawDialog />, options)) !== true) return;
  // No web page can close itself; a new start leads back to the question.
  if (await keepChange(withdrawConsent())) platform.lifecycle.restart();
}

/**
 * The wrapper sets language and direction for the Chinese words, even in an app that runs from
 * right to left. With display: contents it has no box of its own and leaves the layout alone.
 */
function WithdrawDialog() {
  const { withdraw: title, withdrawNote, cancel, confirmWithdraw } = chinaTexts;
  return (
    <div lang="zh-Hans" dir="ltr" style={{ display: 'contents' }}>
      <DialogCard
        title={title}
        buttons={
          <>
            <DialogButton value={false} color="var(--sheet-secondary-text)">
              {cancel}
            </DialogButton>
            <DialogButton value color="var(--seal-text)" weight={600} testId="cn-withdraw-confirm">
              {confirmWithdraw}
            </DialogButton>
          </>
        }
      >
        {withdrawNote}
      </DialogCard>
    </div>
  );
}

/** Who runs the app in the China zone, and its number there, as far as anybody has told. */
export function ChinaDetails() {
  // The values of __MAKER__ step in only for what is undefined; a row with no value from either is
  // left out.
  const { operator = __MAKER__.name, icpFiling = __MAKER__.chinaFiling } = useValue(
    useServices().legalInfo,
  );
  return (
    <>
      {operator && (
        <ChineseRow title={chinaTexts.operator} value={operator} testId="about-operator-row" />
      )}
      {icpFiling && (
        <ChineseRow
          title={chinaTexts.filing}
          value={icpFiling}
          chevron
          testId="about-filing-row"
          onTap={() => openLink(filingLookup)}
        />
      )}
    </>
  );
}
