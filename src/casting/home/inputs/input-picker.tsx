import { OptionSheetBody, type PickerOption } from '#ui/sheets/option-sheet-body.tsx';
import { pushSheetRoute } from '#ui/sheets/sheet-route.tsx';

interface InputPicker<Value> {
  readonly title: string;
  readonly options: readonly PickerOption<Value>[];
  readonly current: Value;
}

/** Lets the user choose one of a few values; gives nothing when the sheet was only closed. */
export const showInputPickerSheet = <Value,>(picker: InputPicker<Value>) =>
  pushSheetRoute<Value>(<OptionSheetBody {...picker} />, { screen: 'inputPicker', tall: true });
