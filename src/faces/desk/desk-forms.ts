/*
 * Finds the form that draws a given desk id, with the first form standing in for ids that have no
 * entry.
 */
import { type DeskFormId, firstDeskForm } from '#store/settings/desk-form.ts';
import { hourWheel } from '../forms/hour-wheel/hour-wheel.tsx';
import { incenseClock } from '../forms/incense-clock/incense-clock.tsx';
import { sundial } from '../forms/sundial/sundial.tsx';
import { tearCalendar } from '../forms/tear-calendar/tear-calendar.tsx';
import { threadBook } from '../forms/thread-book/thread-book.tsx';
import type { DeskForm } from './desk-form.ts';

const forms: Partial<Readonly<Record<DeskFormId, DeskForm>>> = {
  'chen-wheel': hourWheel,
  'thread-book': threadBook,
  'incense-clock': incenseClock,
  sundial,
  'tear-calendar': tearCalendar,
};

/**
 * The assertion holds only while the first form has an entry above; without it this would return
 * undefined, and the compiler wouldn't tell.
 */
export const deskFormOf = (id: DeskFormId): DeskForm => forms[id] ?? forms[firstDeskForm]!;
