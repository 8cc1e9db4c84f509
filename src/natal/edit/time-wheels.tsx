import { useEffect, useRef, useState } from 'react';
import { twoDigits } from '#calendar/gregorian.ts';
import { useText } from '#l10n/use-text.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { Wheel } from '#ui/controls/wheel.tsx';
import styles from './birth-time-sheet.module.css';

const numbers = (count: number) => Array.from({ length: count }, (_, number) => twoDigits(number));
const hours = numbers(24);
const minutes = numbers(60);
/** Longer than a wheel takes from one number to the next one before it rests. */
const restMs = 200;

interface TimeWheelsProps {
  /** Of the day. */
  readonly minute: number;
  /** Is told where the wheels come to rest. */
  readonly onRest: (minute: number) => void;
}

/** An hour and a minute, each on its wheel. */
export function TimeWheels({ minute, onRest }: TimeWheelsProps) {
  const text = useText();
  const type = useType();
  const [shown, setShown] = useState(minute);
  const tell = useRef(() => {});
  tell.current = () => shown !== minute && onRest(shown);
  useEffect(() => {
    const timer = setTimeout(() => tell.current(), restMs);
    return () => clearTimeout(timer);
  });
  // Who closes the sheet while a wheel still turns means what it shows.
  useEffect(() => () => tell.current(), []);
  const style = { ...type.serif(21, { height: 1.2 }), flex: '0 1 76px' };
  return (
    <div className={styles.wheels} dir="ltr">
      <Wheel
        label={text('pillarHourShort')}
        items={hours}
        selected={Math.floor(shown / 60)}
        onSelect={(hour) => setShown((before) => 60 * hour + (before % 60))}
        style={style}
        testId="birth-tp-hour"
      />
      <span className={styles.colon} style={type.serif(22)}>
        :
      </span>
      <Wheel
        label={text('natalMinute')}
        items={minutes}
        selected={shown % 60}
        onSelect={(place) => setShown((before) => before - (before % 60) + place)}
        style={style}
        testId="birth-tp-minute"
      />
    </div>
  );
}
