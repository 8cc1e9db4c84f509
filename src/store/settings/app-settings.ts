import { Notifier, ValueNotifier } from '#base/notifier.ts';
import { logSettingChange } from '#base/usage-log.ts';
import type { DayPolicy } from '#calendar/pillars.ts';
import { type PreferencesStore, setOrRestore, textIn } from '#platform/preferences.ts';
import type { StartupTexts } from '#platform/startup-texts.ts';
import { StoreError } from '#platform/store-error.ts';
import { isSkinType, type SkinType } from '#ui/skin/skins.ts';
import { type BodyFont, bodyFontNamed } from '#ui/text/body-font.ts';
import type { SettingItems } from '../records/setting-items.ts';
import { guestScope, scopedKeyFor } from '../records/user-scope.ts';
import {
  type SharedSettingName,
  type SharedSettingValue,
  sharedSettingNamed,
} from './shared-settings.ts';
import { saveStartupSkin } from './startup-skin.ts';
import { SettingSwitch, type SwitchName } from './switches.ts';

interface AppSettingsParts {
  readonly preferences: PreferencesStore;
  readonly erasable: PreferencesStore;
  readonly items: SettingItems;
  readonly startupTexts: StartupTexts;
  readonly deviceId: string;
  /** Scopes whose earlier records could not be brought over; they are tried again at each start. */
  readonly blockedScopes?: ReadonlySet<string>;
  /** Lets an account have what the guest leaves it, before it is the one that counts. */
  readonly takeOverFromGuest?: (accountId: string) => void;
}

const sealNameLimit = 2;
const displayNameLimit = 24;

/**
 * The settings of the app: plain preferences of the device or the user, and setting items, which
 * belong to an account scope and travel with it. Reads are immediate; writes complete when kept.
 */
export class AppSettings {
  readonly preferences: PreferencesStore;
  /** For what must be legible nowhere on the device once it is removed. */
  readonly erasable: PreferencesStore;
  readonly deviceId: string;
  readonly switches: Readonly<Record<SwitchName, SettingSwitch>> = {
    haptics: new SettingSwitch('haptics', this),
    guidance: new SettingSwitch('guidance', this),
    coinShake: new SettingSwitch('coinShake', this),
    ambientLight: new SettingSwitch('ambientLight', this),
    deskAwake: new SettingSwitch('deskAwake', this),
  };
  /** The account scope, told after the scope listeners have run. */
  readonly scopeNotifier = new ValueNotifier(guestScope);
  /** Runs on each change of scope, before the scope notifier. */
  readonly scopeListeners = new Notifier();
  /** Rises when changes from elsewhere were applied to the records. */
  readonly recordsRevision = new ValueNotifier(0);
  /** Rises when skin, home time zone or day boundary of the current scope were stored. */
  readonly settingsRevision = new ValueNotifier(0);
  readonly #items: SettingItems;
  readonly #startupTexts: StartupTexts;
  readonly #blockedScopes: ReadonlySet<string>;
  readonly #takeOverFromGuest: (accountId: string) => void;
  #scope = guestScope;
  #pageScope: string | undefined;
  readonly #deletedScopes = new Set<string>();

  constructor(parts: AppSettingsParts) {
    const { items, blockedScopes = new Set(), takeOverFromGuest = () => {} } = parts;
    this.preferences = parts.preferences;
    this.erasable = parts.erasable;
    this.deviceId = parts.deviceId;
    this.#items = items;
    this.#startupTexts = parts.startupTexts;
    this.#blockedScopes = blockedScopes;
    this.#takeOverFromGuest = takeOverFromGuest;
    items.listenStored((scope, changes) => {
      const revised = changes.some(
        ({ kind, id }) => kind === 'setting' && sharedSettingNamed(id)?.isToldAtOnce,
      );
      if (scope === this.#scope && revised) this.settingsRevision.value += 1;
    });
  }

  get scope(): string {
    return this.#scope;
  }

  isScopeBlocked(scope = this.#scope): boolean {
    return this.#blockedScopes.has(scope);
  }

  /**
   * Whose settings and birth the open pages show and change: while somebody whose session has ended
   * has left some open, these are still theirs.
   */
  get pageScope(): string {
    return this.#pageScope ?? this.#scope;
  }

  /**
   * Where something goes that was begun in a scope: a guest's to whoever has signed in since. Fails
   * where that account was deleted.
   */
  goingOn(begunIn: string): string {
    if (this.#deletedScopes.has(begunIn)) throw new StoreError('database', 'deleted');
    return begunIn === guestScope ? this.#scope : begunIn;
  }

  /** Its account was deleted, and nothing more may be kept there. */
  noteDeleted(scope: string): void {
    this.#deletedScopes.add(scope);
  }

  /** An account id, or nothing for the guest. */
  setCurrentScope(accountId: string | undefined, { leavesPages = false } = {}): void {
    const scope = accountId?.trim() || guestScope;
    if (scope === this.#scope) return;
    if (scope !== guestScope) this.#takeOverFromGuest(scope);
    this.#pageScope = leavesPages ? this.#scope : undefined;
    this.#scope = scope;
    this.saveStartupSkin();
    this.scopeListeners.notify();
    this.scopeNotifier.value = scope;
  }

  /** All pages of the former scope have been closed. */
  forgetPages(): void {
    this.#pageScope = undefined;
  }

  settingValue(key: SharedSettingName): unknown {
    return this.settingValueInScope(this.#scope, key);
  }

  settingValueInScope(scope: string, key: SharedSettingName): unknown {
    return this.#items.findLive(scope, 'setting', key)?.value;
  }

  putSetting<Name extends SharedSettingName>(
    key: Name,
    value: SharedSettingValue<Name>,
  ): Promise<void> {
    return this.#putItem(key, { value });
  }

  #putItem(
    key: SharedSettingName,
    payload: { value: unknown } | undefined,
    scope = this.#scope,
  ): Promise<void> {
    return this.#items.setItemValues(scope, [{ kind: 'setting', id: key, payload }]);
  }

  #textSetting(key: SharedSettingName): string | undefined {
    const value = this.settingValue(key);
    return typeof value === 'string' && value.trim() !== '' ? value : undefined;
  }

  get skinKind(): SkinType {
    const scopes = [this.#scope, guestScope];
    return scopes.map((scope) => this.settingValueInScope(scope, 'skin')).find(isSkinType) ?? 'ink';
  }

  async setSkin(kind: SkinType): Promise<void> {
    const before = this.skinKind;
    this.saveStartupSkin(kind);
    await this.putSetting('skin', kind).catch((error) => {
      this.saveStartupSkin();
      throw error;
    });
    if (kind !== before && this.skinKind === kind) logSettingChange('material', kind);
  }

  /** Lets the next start begin in this skin. */
  saveStartupSkin(kind: SkinType = this.skinKind): void {
    saveStartupSkin(this.#startupTexts, kind);
  }

  get storedHomeTimezone(): string | undefined {
    return this.#textSetting('homeTimezone');
  }

  /** Nothing to follow the device. */
  setHomeTimezone(zoneId: string | undefined): Promise<void> {
    return this.#putItem('homeTimezone', zoneId === undefined ? undefined : { value: zoneId });
  }

  get dayPolicy(): DayPolicy {
    return this.settingValue('pillarDayPolicy') === 'zi_23' ? 'zi_23' : 'civil_00';
  }

  get civilMidnight(): boolean {
    return this.dayPolicy === 'civil_00';
  }

  get defaultMethod(): string {
    return this.#textSetting('defaultMethod') ?? 'time';
  }

  get defaultScene(): string {
    return this.#textSetting('defaultScene') ?? 'daily';
  }

  get sealName(): string | undefined {
    return this.#textSetting('sealName');
  }

  setSealName(name: string | undefined, scope?: string): Promise<void> {
    return this.#setName('sealName', name, sealNameLimit, scope);
  }

  get displayName(): string | undefined {
    return this.#textSetting('displayName');
  }

  setDisplayName(name: string | undefined, scope?: string): Promise<void> {
    return this.#setName('displayName', name, displayNameLimit, scope);
  }

  #setName(
    key: SharedSettingName,
    name: string | undefined,
    codePointLimit: number,
    scope?: string,
  ): Promise<void> {
    const kept = [...(name ?? '').trim()].slice(0, codePointLimit).join('');
    return this.#putItem(key, kept === '' ? undefined : { value: kept }, scope);
  }

  /** The preference key for the present user. */
  userScopedKey(key: string): string {
    return scopedKeyFor(this.#scope, key);
  }

  get bodyFont(): BodyFont {
    return bodyFontNamed(textIn(this.preferences, 'tessavel_body_font'));
  }

  /** False when it could not be stored, and is as it was. */
  async setBodyFont(font: BodyFont): Promise<boolean> {
    const before = this.bodyFont;
    const isStored = await setOrRestore(this.preferences, 'tessavel_body_font', font);
    if (isStored && font !== before) logSettingChange('body_font', font);
    return isStored;
  }

  get hapticsEnabled(): boolean {
    return this.switches.haptics.isOn;
  }
}
