/*
 * Builds a sheet of tappable choices in groups and turns the tap into a promise. The usual way in
 * is the option sheet at the end, which sorts plain, extra and marked choices into groups and
 * hands them to the more general call above it. That call pushes the view as a sheet route with
 * its own barrier colour. From there the layer carries the answer: a tap on an item closes it with
 * the item's value, and the cancel button dismisses it without one.
 */
import { Fragment } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { classNames } from '../controls/class-names.ts';
import { Pressable } from '../controls/pressable.tsx';
import { useType } from '../controls/use-type.ts';
import { bottomInsetGap } from '../layout/use-device-layout.tsx';
import { useWindowData } from '../layout/window-data.tsx';
import { useLayer } from '../pages/layer-host.tsx';
import type { Skin } from '../skin/skins.ts';
import styles from './action-groups.module.css';
import { useSheetFrame } from './sheet-frame.tsx';
import { pushSheetRoute } from './sheet-route.tsx';

/**
 * The label is also the React key and part of the test id, so labels have to differ within one
 * group. The value is only handed back and may be of any type.
 */
export interface ChoiceItem<Value> {
  readonly value: Value;
  readonly label: string;
  readonly subtitle?: string;
  /** In the seal's red, for what destroys something. */
  readonly highlighted?: boolean;
}

type Groups<Value> = readonly (readonly ChoiceItem<Value>[])[];

interface ActionGroupsProps<Value> {
  readonly groups: Groups<Value>;
  readonly title?: string;
}

function ActionGroups<Value>({ groups, title }: ActionGroupsProps<Value>) {
  const text = useText();
  const type = useType();
  const layer = useLayer();
  // Without a sheet frame around it this is undefined, and the view pads itself like a docked
  // sheet: nothing above, and the gap from the bottom inset below.
  const floating = useSheetFrame()?.floating;
  const window = useWindowData();
  const press = { scale: 1, opacity: 1 };
  return (
    <div
      className={styles.sheet}
      data-loose
      style={{ paddingBlock: floating ? 10 : `0 ${bottomInsetGap(window, 10)}px` }}
    >
      <div className={styles.panel}>
        {title && (
          <h2 className={styles.title} style={type.plain(12, { em: 0.12 })}>
            {title}
          </h2>
        )}
        {groups.map((group, place) => (
          <Fragment key={place}>
            {place > 0 && <div className={styles.gap} data-testid={`sheet-group-gap-${place}`} />}
            {group.map(({ value, label, subtitle, highlighted }) => (
              <Pressable
                key={label}
                className={classNames(styles.item, highlighted && styles.highlighted)}
                press={press}
                style={type.plain(16, { em: 0.14 })}
                testId={`sheet-item-${label}`}
                onTap={() => layer?.close(value)}
              >
                {label}
                {subtitle && (
                  <span className={styles.subtitle} style={type.plain(12)}>
                    {subtitle}
                  </span>
                )}
              </Pressable>
            ))}
          </Fragment>
        ))}
      </div>
      <div className={classNames(styles.panel, styles.cancel)}>
        <Pressable
          className={styles.item}
          press={press}
          style={type.plain(16, { em: 0.2 })}
          onTap={() => layer?.dismiss()}
        >
          {text('cancelAction')}
        </Pressable>
      </div>
    </div>
  );
}

/** A list of actions in groups with a way out below; gives the value chosen, or nothing. */
export function showActionGroups<Value>(
  groups: Groups<Value>,
  { title, skin }: { readonly title?: string; readonly skin?: Skin } = {},
): Promise<Value | undefined> {
  return pushSheetRoute<Value>(<ActionGroups groups={groups} title={title} />, {
    screen: 'signActions',
    skin,
    tall: true,
    barrier: 0x59000000,
  });
}

export interface OptionGroups<Value> {
  readonly options?: readonly ChoiceItem<Value>[];
  readonly extraOptions?: readonly ChoiceItem<Value>[];
  /** What can't be taken back: last, and in red. */
  readonly markedOptions?: readonly ChoiceItem<Value>[];
  readonly skin?: Skin;
}

/**
 * With two options, no extra ones and one marked, the filter leaves two groups and so a single
 * gap. An empty group left in would draw a second gap with nothing between. If all three lists are
 * empty, only the cancel button is shown.
 */
export function showOptionSheet<Value>({
  options = [],
  extraOptions = [],
  markedOptions = [],
  skin,
}: OptionGroups<Value>): Promise<Value | undefined> {
  // Copies the items, so the caller's own stay as they were. The flag comes after the spread and
  // therefore wins over one the item already had.
  const marked = markedOptions.map((item) => ({ ...item, highlighted: true }));
  return showActionGroups(
    [options, extraOptions, marked].filter((group) => group.length > 0),
    { skin },
  );
}
