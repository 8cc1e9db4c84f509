import type { CSSProperties, ReactNode } from 'react';
import { Pressable } from './pressable.tsx';
import { RadioGroup } from './radio-group.tsx';

interface Choice<Value> {
  readonly value: Value;
  readonly label: ReactNode;
  /** Where a voice needs more than the label. */
  readonly spokenLabel?: string;
  readonly testId?: string;
}

interface ChoiceRowProps<Value> {
  /** What is chosen among, for who can't see it. */
  readonly label: string;
  readonly choices: readonly Choice<Value>[];
  readonly chosen: Value | undefined;
  readonly onChoose: (value: Value) => void;
  /** The looks of the row and of one choice. */
  readonly className: string | undefined;
  readonly choiceClass: string | undefined;
  readonly style?: CSSProperties;
  readonly choiceStyle?: CSSProperties;
  readonly radius?: number;
  /** For choices that change a lot: arrows only go to the next one, and Enter chooses it. */
  readonly arrowsOnlyMove?: boolean;
  readonly testId?: string;
}

/** A few buttons in a row, one of which is always chosen. */
export function ChoiceRow<Value>(props: ChoiceRowProps<Value>) {
  const { label, choices, chosen, onChoose, arrowsOnlyMove = false } = props;
  return (
    <RadioGroup label={label} arrowsOnlyMove={arrowsOnlyMove}>
      <div className={props.className} style={props.style} data-testid={props.testId}>
        {choices.map(({ value, label: words, spokenLabel, testId }) => (
          <Pressable
            key={String(value)}
            className={props.choiceClass}
            style={props.choiceStyle}
            {...(props.radius !== undefined && { radius: props.radius })}
            role="radio"
            aria-checked={value === chosen}
            aria-label={spokenLabel}
            {...(testId !== undefined && { testId })}
            onTap={() => onChoose(value)}
          >
            {words}
          </Pressable>
        ))}
      </div>
    </RadioGroup>
  );
}
