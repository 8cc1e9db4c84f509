import type { CSSProperties, ReactNode } from 'react';
import { cssColor } from '../../color/color.ts';
import { Icon } from '../../icons/icon.tsx';
import { useWindowData } from '../../layout/window-data.tsx';
import type { Skin } from '../../skin/skins.ts';
import { Facts } from '../../text/facts.tsx';
import readerStyles from '../../text/for-readers.module.css';
import { classNames } from '../class-names.ts';
import { FittedText } from '../fitted-text.tsx';
import { Pressable } from '../pressable.tsx';
import { useType } from '../use-type.ts';
import { GrowingRows } from './growing-rows.tsx';
import styles from './settings.module.css';

interface SettingsSectionProps {
  readonly header?: string;
  readonly footer?: ReactNode;
  readonly testId?: string;
  /** The rows. */
  readonly children: ReactNode;
}

/** A sentence borrowed from another language keeps the order of its words by `bdi`. */
export function SettingsSection({ header, footer, testId, children }: SettingsSectionProps) {
  const type = useType();
  return (
    <section className={styles.group} data-testid={testId}>
      {header && (
        <h2 className={styles.groupHeader} style={type.plain(12, { em: 0.05 })}>
          {header}
        </h2>
      )}
      <SettingsRowCard>{children}</SettingsRowCard>
      {footer && (
        <p className={styles.groupFooter} style={type.plain(12, { height: 1.5 })}>
          <bdi>{footer}</bdi>
        </p>
      )}
    </section>
  );
}

export function SettingsRowCard({ children }: { readonly children: ReactNode }) {
  return (
    <div className={styles.card}>
      <GrowingRows>{children}</GrowingRows>
    </div>
  );
}

export interface SettingsRowProps {
  readonly title: string;
  readonly titleStyle?: CSSProperties;
  /** For a title in another language than the page. */
  readonly titleLanguage?: string;
  readonly subtitle?: string;
  readonly subtitleStyle?: CSSProperties;
  readonly value?: ReactNode;
  readonly leading?: ReactNode;
  readonly onTap?: () => void;
  /** What has to happen before the row can be used; it is dimmed until then. */
  readonly unavailable?: string | undefined;
  readonly testId?: string;
}

export interface SettingsNavRowProps extends SettingsRowProps {
  readonly trailing?: ReactNode;
  /** A long press. */
  readonly onSecondaryAction?: () => void;
  /** For what destroys something. */
  readonly accentTitle?: boolean;
  readonly chevron?: boolean;
  /** Its page is open in the pane beside it. */
  readonly selected?: boolean;
  /** For a field that stands at its end: a tap anywhere on the row leads there. */
  readonly isLabel?: boolean;
  readonly role?: string;
  readonly 'aria-checked'?: boolean;
  readonly 'aria-busy'?: boolean;
}

/** A title gives way to the value, but takes two lines for it, not three. */
const roomBesideValue = ({ length }: string): CSSProperties =>
  length < 15 ? { whiteSpace: 'nowrap' } : { minInlineSize: `${Math.min(0.3 * length, 9)}em` };

/** The row that all settings are made of. */
export function SettingsNavRow(props: SettingsNavRowProps) {
  const { title, titleStyle, subtitle, subtitleStyle, value, leading, trailing } = props;
  const { onTap, onSecondaryAction, accentTitle, chevron, selected, testId, role } = props;
  const { unavailable } = props;
  const type = useType();
  const className = classNames(
    styles.row,
    selected && styles.selected,
    unavailable && styles.unavailable,
  );
  const content = (
    <>
      {leading && <span className={styles.leading}>{leading}</span>}
      <span className={styles.body} data-wraps={subtitle !== undefined || undefined}>
        <span className={styles.texts}>
          <span
            className={classNames(styles.rowTitle, accentTitle && styles.accentTitle)}
            style={{ ...type.plain(15), ...(value && roomBesideValue(title)), ...titleStyle }}
            lang={props.titleLanguage}
          >
            <RowTitle>{title}</RowTitle>
          </span>
          {subtitle && (
            <span className={styles.subtitle} style={{ ...type.plain(12), ...subtitleStyle }}>
              <bdi>
                <Facts>{subtitle}</Facts>
              </bdi>
            </span>
          )}
        </span>
        {value && (
          <span className={styles.value} style={type.plain(14)}>
            {typeof value === 'string' ? <Facts>{value}</Facts> : value}
          </span>
        )}
      </span>
      {trailing && <span className={styles.trailing}>{trailing}</span>}
      {chevron && <Icon name="forward" className={styles.chevron} />}
      {unavailable && <span className={readerStyles.forReaders}>{unavailable}</span>}
    </>
  );
  if (!onTap && !onSecondaryAction) {
    const Row = props.isLabel ? 'label' : 'div';
    return (
      <Row className={className} data-testid={testId}>
        {content}
      </Row>
    );
  }
  return (
    <Pressable
      className={className}
      press={{ scale: 1, opacity: 1 }}
      enabled={!unavailable}
      role={role}
      aria-checked={props['aria-checked']}
      aria-busy={props['aria-busy']}
      aria-current={selected || undefined}
      testId={testId}
      onTap={onTap}
      onLongPress={onSecondaryAction}
    >
      {content}
    </Pressable>
  );
}

/** Only large letters can make a single word longer than its row. */
function RowTitle({ children }: { readonly children: string }) {
  const { textScale } = useWindowData();
  if (textScale <= 1.2) return children;
  return (
    <FittedText lines={9} wholeWords>
      {children}
    </FittedText>
  );
}

interface SettingsSwitchRowProps {
  readonly title: string;
  readonly subtitle?: string;
  readonly value: boolean;
  /** The change takes a while. */
  readonly isBusy?: boolean;
  readonly unavailable?: string | undefined;
  readonly onChanged: (value: boolean) => void;
  readonly testId?: string;
}

interface SwitchMarkProps {
  readonly isOn: boolean;
  readonly isBusy?: boolean | undefined;
}

/** How a switch stands, for the control around it. */
export const SwitchMark = ({ isOn, isBusy = false }: SwitchMarkProps) => (
  <span className={styles.switch} data-on={isOn || undefined} data-busy={isBusy || undefined} />
);

export function SettingsSwitchRow({ value, isBusy, onChanged, ...row }: SettingsSwitchRowProps) {
  return (
    <SettingsNavRow
      {...row}
      role="switch"
      aria-checked={value}
      aria-busy={isBusy}
      trailing={<SwitchMark isOn={value} isBusy={isBusy} />}
      onTap={() => onChanged(!value)}
    />
  );
}

interface SettingsChoiceRowProps extends SettingsRowProps {
  readonly selected: boolean;
}

/** One of many; the place of the check stays free, so that all titles stand in line. */
export function SettingsChoiceRow({ selected, ...row }: SettingsChoiceRowProps) {
  return (
    <SettingsNavRow
      {...row}
      role="radio"
      aria-checked={selected}
      trailing={<span className={styles.check}>{selected && <Icon name="check" />}</span>}
    />
  );
}

interface StatusCheckRowProps {
  readonly title: string;
  readonly value?: string;
  readonly done: boolean;
  readonly testId?: string;
}

/** Tells whether something is in place. */
export function StatusCheckRow({ done, ...row }: StatusCheckRowProps) {
  const type = useType();
  return (
    <SettingsNavRow
      {...row}
      titleStyle={type.plain(13)}
      trailing={
        <span className={styles.status} data-done={done || undefined} aria-hidden="true">
          {done && <Icon name="check" size={14} />}
        </span>
      }
    />
  );
}

interface SkinSwatchProps {
  readonly previewSkin: Skin;
  readonly selected: boolean;
}

/** A skin in three dots. */
export function SkinSwatch({ previewSkin, selected }: SkinSwatchProps) {
  const { shade, accent, seal } = previewSkin;
  return (
    <span className={styles.swatch} data-selected={selected || undefined} aria-hidden="true">
      {[shade, accent, seal].map((color, place) => (
        <span key={place} style={{ background: cssColor(color) }} />
      ))}
    </span>
  );
}
