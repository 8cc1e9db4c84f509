/*
 * Draws the proposed step of an answer as a seal button beside its text, with the reason below if
 * there is one. Whether it is adopted comes in with the step and is only shown here; a tap goes up
 * through onTap, and the changed step comes back as a prop.
 */
import { joinSpokenParts } from '#l10n/join-spoken-parts.ts';
import { useText } from '#l10n/use-text.tsx';
import type { StepView } from '#store/confidant/message-view.ts';
import { atOpacity } from '#ui/color/color.ts';
import { SealStepButton } from '#ui/controls/seal-step-button.tsx';
import { placeTextBand } from '#ui/controls/text-band.ts';
import { useType } from '#ui/controls/use-type.ts';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { usePanelColors } from '#ui/skin/use-skin.ts';
import styles from './answer.module.css';

interface StepRowProps {
  readonly step: StepView;
  readonly tiltRadians: number;
  readonly onTap: () => void;
}

/** What the answer proposes to do next, with a seal for having done it. */
export function StepRow({ step, tiltRadians, onTap }: StepRowProps) {
  const text = useText();
  const type = useType();
  const { textScale } = useWindowData();
  const { seal } = usePanelColors();
  // Size and height must stay equal to those of the step text below, because the seal is placed by
  // bandTop and the text padded by textTop.
  const { bandTop, textTop } = placeTextBand({ size: 14, height: 1.5 }, { textScale });
  // The button's label already speaks the step, so the visible text is hidden from screen readers
  // to avoid saying it twice. The reason isn't in the label and stays readable.
  return (
    <div className={styles.step} data-testid="ask-step">
      <SealStepButton
        stamped={step.isAdopted}
        label={joinSpokenParts(text, [text('askStepFromAnswer'), step.text])}
        tiltRadians={tiltRadians}
        size={{ width: 36, height: bandTop + 29 }}
        offset={{ x: 0, y: bandTop }}
        ringColor={atOpacity(seal, 0.6)}
        testId="ask-step-ring"
        onTap={onTap}
      />
      <div
        className={styles.stepText}
        style={{ ...type.plain(14, { height: 1.5, em: 0.02 }), paddingBlockStart: textTop }}
        data-done={step.isAdopted || undefined}
      >
        <span aria-hidden="true">{step.text}</span>
        {step.reason !== '' && (
          <span className={styles.reason} style={type.plain(12.5, { height: 1.5 })}>
            {step.reason}
          </span>
        )}
      </div>
    </div>
  );
}
