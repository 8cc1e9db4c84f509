/*
 * Draws a picker's title and options inside a sheet and closes the layer around it with the value
 * of the tapped one. The current value only decides which option is reported as pressed; a tap on
 * that one closes the sheet with its value like any other.
 */
import { Pressable } from '../controls/pressable.tsx';
import { useType } from '../controls/use-type.ts';
import { bottomInsetGap } from '../layout/use-device-layout.tsx';
import { useWindowData } from '../layout/window-data.tsx';
import { useLayer } from '../pages/layer-host.tsx';
import styles from './option-sheet-body.module.css';
import { useSheetFrame } from './sheet-frame.tsx';

/**
 * Labels serve as React keys and must differ within one list.
 */
export interface PickerOption<Value> {
  readonly value: Value;
  readonly label: string;
  readonly detail?: string;
}

interface OptionSheetBodyProps<Value> {
  readonly title: string;
  readonly options: readonly PickerOption<Value>[];
  /**
   * Compared by identity, so an object has to be the very one in the options, not an equal copy.
   * Left out, it matches no option unless one has undefined as its value.
   */
  readonly current?: Value;
}

/**
 * A picker's sheet, closed with the value that was tapped. The colours are those of the skin's
 * controls; `--picker-sheet`, `--picker-selected` and the like around it set others.
 */
export function OptionSheetBody<Value>({ title, options, current }: OptionSheetBodyProps<Value>) {
  const type = useType();
  const layer = useLayer();
  const window = useWindowData();
  const floating = useSheetFrame()?.floating;
  // A floating card keeps an even 16 pixels above and below. A docked panel asks for a gap that
  // takes the window's bottom inset into account, and only there is the grabber drawn, as only
  // docked sheets can be dragged by default.
  const bottom = floating ? 16 : bottomInsetGap(window, 28);
  return (
    <div className={styles.body} style={{ paddingBlock: `16px ${bottom}px` }}>
      {!floating && <div className={styles.grabber} />}
      <h2 className={styles.title} style={type.plain(11.5, { em: 0.2 })}>
        {title}
      </h2>
      <div className={styles.options}>
        {options.map(({ value, label, detail }) => (
          <Pressable
            key={label}
            className={styles.option}
            press={{ scale: 1 }}
            aria-pressed={value === current}
            style={type.plain(16, { em: 0.08 })}
            onTap={() => layer?.close(value)}
          >
            {label}
            {detail && (
              <span className={styles.detail} style={type.plain(12, { em: 0.2 })}>
                {detail}
              </span>
            )}
          </Pressable>
        ))}
      </div>
    </div>
  );
}
