/*
 * Reads and stores, for the left and the right widget separately, which form is shown and which
 * ones take turns. Reading mends whatever is missing or unknown, so callers get a form that is on
 * offer and a rotation that isn't empty.
 */
import { flagIn, type PreferencesStore, textIn, textsIn } from '#platform/preferences.ts';
import { storeAll } from './store-all.ts';

const widgetForms = ['tear', 'pentad', 'moon', 'shichen', 'slip', 'page', 'xiu'] as const;
export type WidgetForm = (typeof widgetForms)[number];

/** The forms that a widget on the home screen can take; the others live on the desk alone. */
export const offeredWidgetForms = ['tear', 'pentad', 'moon', 'page', 'xiu'] as const;
export type OfferedWidgetForm = (typeof offeredWidgetForms)[number];

export type WidgetSlot = 'left' | 'right';

export interface WidgetFormChoice {
  readonly defaultForm: OfferedWidgetForm;
  readonly rotateDaily: boolean;
  readonly rotation: readonly OfferedWidgetForm[];
}

/**
 * Used where nothing readable is stored for a slot.
 */
const formsAtFirst: Readonly<Record<WidgetSlot, OfferedWidgetForm>> = {
  left: 'pentad',
  right: 'moon',
};

const isWidgetForm = (name: string | undefined): name is WidgetForm =>
  widgetForms.includes(name as WidgetForm);

const isOffered = (name: string): name is OfferedWidgetForm =>
  offeredWidgetForms.includes(name as OfferedWidgetForm);

export function readWidgetFormChoice(
  preferences: PreferencesStore,
  slot: WidgetSlot,
): WidgetFormChoice {
  const prefix = `widget.forms.${slot}`;
  const stored = textIn(preferences, `${prefix}.default`);
  const form = isWidgetForm(stored) ? stored : formsAtFirst[slot];
  // There are two fallbacks: an unknown name on the right gives "moon", the slot's first form,
  // while "slip", which is known but not offered, gives "pentad" on either side.
  const defaultForm = isOffered(form) ? form : 'pentad';
  // The set drops duplicates and keeps the stored order. Nothing stored means all offered forms; a
  // list with no offered form in it shrinks to the default one.
  const rotation = new Set(
    (textsIn(preferences, `${prefix}.rotation`) ?? offeredWidgetForms).filter(isOffered),
  );
  return {
    defaultForm,
    rotateDaily: flagIn(preferences, `${prefix}.rotateDaily`) ?? false,
    rotation: rotation.size > 0 ? [...rotation] : [defaultForm],
  };
}

/** False when it could not be stored, and is as it was. */
export function saveWidgetFormChoice(
  preferences: PreferencesStore,
  slot: WidgetSlot,
  { defaultForm, rotateDaily, rotation }: WidgetFormChoice,
): Promise<boolean> {
  const prefix = `widget.forms.${slot}`;
  return storeAll(preferences, [
    [`${prefix}.default`, defaultForm],
    [`${prefix}.rotateDaily`, rotateDaily],
    [`${prefix}.rotation`, rotation],
  ]);
}
