import { type DeskFormId, firstDeskForm } from '#store/settings/desk-form.ts';
import { hourWheel } from '../forms/hour-wheel/hour-wheel.tsx';
import type { DeskForm } from './desk-form.ts';

const forms: Partial<Readonly<Record<DeskFormId, DeskForm>>> = {
  'chen-wheel': hourWheel,
};

export const deskFormOf = (id: DeskFormId): DeskForm => forms[id] ?? forms[firstDeskForm]!;
