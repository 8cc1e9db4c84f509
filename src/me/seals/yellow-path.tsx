import { type ReactNode, type Ref, useEffect, useState } from 'react';
import { joinSpokenParts } from '#l10n/join-spoken-parts.ts';
import { useText } from '#l10n/use-text.tsx';
import { flagIn, setOrRestore } from '#platform/preferences.ts';
import { keepChange } from '#services/keep-change.ts';
import { useServices } from '#services/use-services.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { SwitchMark } from '#ui/controls/settings/settings-rows.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { afterNextFrame } from '#ui/motion/frame-loop.ts';
import { useListenable } from '#ui/use-value.ts';
import { totalOf } from './calendar-months.ts';
import styles from './seals.module.css';

const yellowPathKey = 'day.yellow_path';

/** Of the word that names the days on the yellow path, while they are ringed. */
export const yellowWordId = 'yellow-path-word';

interface YellowPathProps {
  /** Of this month, day by day. */
  readonly seals: string;
  /** Of all the months. */
  readonly list: Ref<HTMLDivElement>;
  /** The months that can be in sight while one switches. */
  readonly near: ReactNode;
  /** The others: they follow a frame later. */
  readonly far: ReactNode;
}

/**
 * How many seals this month has, and the switch that rings the days on the yellow path. They are
 * marked in any case, so that no month is drawn again for it.
 */
export function YellowPath({ seals, list, near, far }: YellowPathProps) {
  const text = useText();
  const type = useType();
  const { preferences } = useServices().settings;
  useListenable(preferences.changes);
  const isOn = flagIn(preferences, yellowPathKey) ?? false;
  const [isOnFar, setOnFar] = useState(isOn);
  useEffect(() => afterNextFrame(() => setOnFar(isOn)), [isOn]);
  const count = totalOf(seals);
  return (
    <>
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
          onTap={() => void keepChange(setOrRestore(preferences, yellowPathKey, !isOn))}
        >
          <span style={type.plain(12)}>{text('dayYellowPathLabel')}</span>
          <SwitchMark isOn={isOn} />
        </Pressable>
      </div>
      <span id={yellowWordId} hidden>
        {isOn && joinSpokenParts(text, ['', text('dayYellowPathLabel')])}
      </span>
      <div ref={list} className={styles.months}>
        <div className={styles.part} data-yellow-path={isOn || undefined}>
          {near}
        </div>
        <div className={styles.part} data-yellow-path={isOnFar || undefined}>
          {far}
        </div>
      </div>
    </>
  );
}
