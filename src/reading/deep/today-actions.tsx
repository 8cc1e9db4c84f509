/*
 * Shows the actions of a sign as rows to tick off, either inside a titled section or bare for use
 * elsewhere. The rows come from the sign's record, which useSignRecord looks up in the given
 * readings, so the component keeps no ticked state itself. A tap starts seal, which writes to
 * those same readings, and the resulting promise goes to keepChange.
 */
import { useText } from '#l10n/use-text.tsx';
import { keepChange } from '#services/keep-change.ts';
import { useServices } from '#services/use-services.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import { atOpacity } from '#ui/color/color.ts';
import { ChecklistRow } from '#ui/controls/checklist-row.tsx';
import { stampTiltRadians } from '#ui/controls/stamp-tilt.ts';
import { useUiLanguage } from '#ui/controls/use-type.ts';
import { usePanelColors } from '#ui/skin/use-skin.ts';
import { appTextStyle } from '#ui/text/styles.ts';
import { useSignRecord } from '../card/sign-card/use-sign-record.ts';
import { bringBackSign } from '../card/viewer/bring-back-sign.ts';
import { Section } from './paper-section.tsx';
import styles from './today-actions.module.css';

interface TodayActionsProps {
  readonly sign: SignResult;
  readonly readings: ScopeReadings;
}

/** Three small things to do, the same as on the back of the card. */
export function TodayActions(props: TodayActionsProps) {
  const text = useText();
  return (
    <Section name="today" title={text('threeForToday')}>
      <SealableActions {...props} />
    </Section>
  );
}

/** The actions of a sign, to be sealed when they are done. */
export function SealableActions({ sign, readings }: TodayActionsProps) {
  const language = useUiLanguage();
  const colors = usePanelColors();
  const { actions } = useSignRecord(readings, sign);
  const { readings: all } = useServices();
  // The order matters: the toggle waits until bringBackSign has finished. If that rejects, no
  // action is toggled, and the rejection travels with the returned promise to keepChange.
  const seal = async (id: string) => {
    await bringBackSign(all, readings, sign);
    await readings.toggleSignAction(sign.id, id);
  };

  // The tilt is worked out from the sign's id and the row's place, so the first row of a sign "s1"
  // passes "s1:0" on each render. An action that moved to another place would pass another string.
  return (
    <div className={styles.actions} data-testid="deep-give">
      {actions.map(({ id, text: action, isSealed }, place) => (
        <ChecklistRow
          key={id}
          label={action}
          textStyle={appTextStyle(colors.text, { language, size: 14.5, height: 1.75 })}
          checked={isSealed}
          emphasisColor={colors.secondaryText}
          ringColor={atOpacity(colors.text, 0.38)}
          tiltRadians={stampTiltRadians(`${sign.id}:${place}`)}
          testId={`deep-give-${id}`}
          onTap={() => void keepChange(seal(id))}
        />
      ))}
    </div>
  );
}
