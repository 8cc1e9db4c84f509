/*
 * Holds the stored choice for the yellow path and the row that shows it. The hook reads the flag
 * from the preferences and writes it back; the row keeps no state of its own, so whoever draws it
 * passes in the flag and the function that the hook returns.
 */
import { useText } from '#l10n/use-text.tsx';
import { flagIn, setOrRestore } from '#platform/preferences.ts';
import { useServices } from '#services/use-services.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { SwitchMark } from '#ui/controls/settings/settings-rows.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { useListenable } from '#ui/use-value.ts';
import { keepChange } from '../settings/keep-change.ts';
import { totalOf } from './calendar-months.ts';
import styles from './seals.module.css';

/**
 * `yellow-path.tsx` reads and writes the same key. Changed in one place alone, the two switches
 * would no longer agree.
 */
const yellowPathKey = 'day.yellow_path';

/** Whether the days on the yellow path are ringed. */
export function useYellowPath(): readonly [isShown: boolean, show: (isShown: boolean) => void] {
  // Every change of the preferences draws the user of this hook again; without that a tap would be
  // stored but not seen. A flag never set counts as off.
  const { preferences } = useServices().settings;
  useListenable(preferences.changes);
  return [
    flagIn(preferences, yellowPathKey) ?? false,
    (isShown) => void keepChange(setOrRestore(preferences, yellowPathKey, isShown)),
  ];
}

interface YellowPathRowProps {
  /** Of this month, day by day. */
  readonly seals: string;
  readonly isOn: boolean;
  /**
   * Gets the state that is wanted, not the present one: a tap while `isOn` is true passes false.
   */
  readonly onChanged: (isOn: boolean) => void;
}

/** How many seals this month has, and the switch for the yellow path. */
export function YellowPathRow({ seals, isOn, onChanged }: YellowPathRowProps) {
  const text = useText();
  const type = useType();
  const count = totalOf(seals);
  return (
    <div className={styles.summary}>
      <p className={styles.monthTotal}>
        <span className={styles.count} style={type.serif(34, { weight: 400, height: 1.2 })}>
          {count}
        </span>{' '}
        <span style={type.plain(12)}>{text('countSealsThisMonthLabel', { count })}</span>
      </p>
      <Pressable
        className={styles.yellowSwitch}
        role="switch"
        aria-checked={isOn}
        testId="seal-yellow-path"
        onTap={() => onChanged(!isOn)}
      >
        <span style={type.plain(12)}>{text('dayYellowPathLabel')}</span>
        <SwitchMark isOn={isOn} />
      </Pressable>
    </div>
  );
}
