/*
 * Lets through the two known policy names and throws on others.
 */
import type { DayPolicy } from '../../src/calendar/pillars.ts';

export function dayPolicyNamed(name: string): DayPolicy {
  if (name === 'civil_00' || name === 'zi_23') return name;
  throw new Error(`There is no day policy ${name}.`);
}
