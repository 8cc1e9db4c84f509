/*
 * Drives one pull and then pushes in batches for a single account. Settings are taken in page by
 * page, while the last seed and birth found are held until the new cursor is written and then
 * weighed against the device's own. Remote calls and most of the storing run through a check that
 * ends the pass once the turn is no longer current. An item the server rejects is remembered in
 * the turn or as a stored deferral, which keeps it out of the following rounds.
 */
import { textOf } from '#base/json.ts';
import { isUuidV4 } from '#base/uuid.ts';
import {
  natalPushItem,
  natalVersionOf,
  pendingBirth,
  settlePendingBirth,
  writeNatalVersion,
} from '../../birth/birth-sync-marks.ts';
import { natalEntryFromPayload } from '../../birth/natal-entry.ts';
import type { NatalStore } from '../../birth/natal-store.ts';
import type { Readings } from '../../readings/readings.ts';
import { type ItemRecord, loggedItem } from '../../records/item-record.ts';
import type { AppSettings } from '../app-settings.ts';
import {
  adoptServerSeed,
  ensureSeedId,
  markSeedRefused,
  markSeedSent,
  readSeedId,
  readSeedMeta,
} from '../seed-id.ts';
import { isNewerRevision, isSameRevision } from './newer-revision.ts';
import {
  deferralId,
  isDeferrable,
  isDeferredSetting,
  isPushableSetting,
  isSharedSetting,
  settingItemKey,
} from './push-rules.ts';
import { readSettingsCursor, writeSettingsCursor } from './settings-cursor.ts';
import { SettingsRefusal } from './settings-refusal.ts';
import type { PushResultEntry, SettingsSyncRemote } from './settings-sync-remote.ts';
import { noteSentSettings, type SentSetting, takeInSettings } from './take-in-settings.ts';

const pageLength = 500;

export interface SettingsPassParts {
  readonly settings: AppSettings;
  readonly readings: Readings;
  readonly natal: NatalStore;
  readonly remote: SettingsSyncRemote;
}

/**
 * The refused set comes from the caller and is only added to here, so states already in it are not
 * sent.
 */
interface PassTurn {
  readonly accountId: string;
  readonly isCurrent: () => boolean;
  /** What the server won't take, by the keys of its states. */
  readonly refused: Set<string>;
}

const isSeed = ({ kind, recordId }: Pick<ItemRecord, 'kind' | 'recordId'>): boolean =>
  kind === 'setting' && recordId === 'seedId';
const isBirth = ({ kind, recordId }: Pick<ItemRecord, 'kind' | 'recordId'>): boolean =>
  kind === 'natal' && recordId === 'self';

/** A seed has no time that would tell one from another. */
const refusalKey = (item: ItemRecord): string =>
  isSeed(item) ? `seed/${item.payload?.value}` : settingItemKey(item);

/**
 * Only this reason can concern a single item. Other refusals end the pass.
 */
const isRefusalOfItem = (error: unknown): error is SettingsRefusal =>
  error instanceof SettingsRefusal && error.reason === 'invalidRecord';

/** One exchange of an account's settings, seed and birth: the server's come first, then the device's go. */
export class SettingsPass {
  /** The server has something else than was sent, which another pass brings. */
  isRepeatWanted = false;
  readonly #parts: SettingsPassParts;
  readonly #turn: PassTurn;

  constructor(parts: SettingsPassParts, turn: PassTurn) {
    this.#parts = parts;
    this.#turn = turn;
  }

  /** Throws a `SettingsRefusal` where it can't go on. */
  async run(): Promise<void> {
    // Must come before the pushes: it may replace a seed or birth that would otherwise be sent.
    await this.#pull();
    while (await this.#pushBatch());
  }

  get #preferences() {
    return this.#parts.settings.preferences;
  }

  get #items() {
    return this.#parts.readings.items;
  }

  get #database() {
    return this.#parts.readings.repository.store.database;
  }

  #now(): number {
    return this.#parts.readings.repository.store.now();
  }

  /** What the work gives, unless the account has changed meanwhile. */
  async #during<T>(work: Promise<T>): Promise<T> {
    // The check comes after the work, so what the work has stored stays. Only the steps behind it
    // are stopped.
    const result = await work;
    if (!this.#turn.isCurrent()) throw new SettingsRefusal('signedOut');
    return result;
  }

  #ensureSeed(): Promise<string> {
    const stores = { preferences: this.#preferences, items: this.#items, now: () => this.#now() };
    return this.#during(ensureSeedId(stores, this.#turn.accountId));
  }

  async #pull(): Promise<void> {
    const { accountId } = this.#turn;
    const { remote, settings } = this.#parts;
    // Comes before the meta is read: an id just made for an account is stored as pending, which
    // makes this pull a full one.
    await this.#ensureSeed();
    const isFull = readSeedMeta(this.#preferences, accountId).pending === true;
    const { fetched, lacksSome } = await this.#during(
      readSettingsCursor(this.#database, accountId),
    );
    // A record without a serverSeq counts as 0, so it is news only in a full pull.
    const isNews = ({ serverSeq = 0 }: ItemRecord) => isFull || serverSeq > fetched;
    // Going back to 0 for settings that were passed over doesn't make old seeds and births news.
    // With fetched at 40, a birth at 30 is read again but ignored, while one at 41 is taken.
    let cursor = isFull || lacksSome ? 0 : fetched;
    let seed: ItemRecord | undefined;
    let birth: ItemRecord | undefined;
    for (let hasMore = true; hasMore; ) {
      const page = await this.#during(remote.pullPage(accountId, cursor, pageLength));
      // The last one wins, and a page without any keeps what an earlier page brought.
      seed = page.records.findLast((item) => isSeed(item) && isNews(item)) ?? seed;
      birth = page.records.findLast((item) => isBirth(item) && isNews(item)) ?? birth;
      const shared = page.records.filter(isSharedSetting);
      if (await this.#during(takeInSettings(this.#items, accountId, shared))) {
        if (shared.some(({ recordId }) => recordId === 'skin')) settings.saveStartupSkin();
        settings.recordsRevision.value += 1;
      }
      cursor = page.next;
      // An empty page ends the loop even if more is announced, or it could go on forever.
      hasMore = page.hasMore && page.records.length > 0;
    }
    await this.#during(writeSettingsCursor(this.#database, accountId, cursor, this.#now()));
    await this.#takeInSeed(seed, isFull);
    if (birth) await this.#during(this.#takeInBirth(birth));
  }

  async #takeInSeed(record: ItemRecord | undefined, isFull: boolean): Promise<void> {
    const { accountId } = this.#turn;
    const { needsPush, changedAt = 0 } = readSeedMeta(this.#preferences, accountId);
    const own = { updatedAt: changedAt, deviceId: this.#parts.settings.deviceId };
    // A deleted record counts as no seed, just like a value that isn't text.
    const seedId = record?.deleted ? undefined : textOf(record?.payload?.value);
    if (record && seedId !== undefined && isUuidV4(seedId)) {
      // A seed chosen here yields only to a later revision. Otherwise a full pull adopts even the
      // same id, because adopting rewrites the meta without pending and the next pull need not be
      // full.
      const isWanted = needsPush
        ? isNewerRevision(record, own)
        : isFull || seedId !== readSeedId(this.#preferences, accountId);
      if (isWanted)
        await this.#during(adoptServerSeed(this.#preferences, accountId, seedId, this.#now()));
    } else if (isFull && !needsPush) await this.#pushFirstSeed();
  }

  /** The server has no seed of the account yet. */
  async #pushFirstSeed(): Promise<void> {
    const seed = await this.#seedItem(this.#now());
    // Without this, an id refused earlier in the turn would be sent again by each full pull that
    // finds no seed.
    if (this.#isRefused(seed)) return;
    try {
      const [result] = await this.#push([seed]);
      if (result?.isAccepted) return await this.#noteSeedSent(seed);
      // Another device may have been quicker.
      this.isRepeatWanted = true;
    } catch (error) {
      if (!isRefusalOfItem(error)) throw error;
    }
    // Reached both when the result is not an acceptance and when the item was rejected. The meta
    // stays pending, so the next pass pulls in full and can adopt the server's id.
    this.#refuse(seed);
  }

  async #takeInBirth(record: ItemRecord): Promise<void> {
    const { accountId } = this.#turn;
    // Read before anything is awaited, so a birth changed during the work shows as a different
    // count.
    const { count } = pendingBirth(this.#preferences, accountId);
    // A birth that waits to be sent goes before the version noted last.
    const own = this.#birthItem() ?? natalVersionOf(this.#preferences, accountId);
    // Stops only if the device's own is later. The same revision goes on and is settled below.
    if (own && !isSameRevision(record, own) && !isNewerRevision(record, own)) return;
    const { payload, updatedAt, deleted } = record;
    const entry = deleted || !payload ? undefined : natalEntryFromPayload(payload, updatedAt);
    // A live record that gives no entry leaves the device's birth alone. A deleted one goes on
    // with an undefined entry.
    if (!entry && !deleted) return;
    const isStillGood = () =>
      this.#turn.isCurrent() && pendingBirth(this.#preferences, accountId).count === count;
    if (!(await this.#during(this.#parts.natal.takeIn(accountId, entry, isStillGood)))) return;
    // Noted only after the birth was taken in, so the version doesn't run ahead of what the device
    // holds.
    await writeNatalVersion(this.#preferences, accountId, record);
    await settlePendingBirth(this.#preferences, accountId, count);
  }

  /** Sends what waits, as much as goes at once, and tells whether there may be more. */
  async #pushBatch(): Promise<boolean> {
    const { accountId } = this.#turn;
    // The limit holds for the settings alone. Seed and birth come on top, so a batch may have 502
    // items.
    const candidates = this.#changedSettings().slice(0, pageLength);
    await this.#ensureSeed();
    const { needsPush, changedAt } = readSeedMeta(this.#preferences, accountId);
    const seed = needsPush ? await this.#seedItem(changedAt ?? this.#now()) : undefined;
    // Before the birth is read: one that changes from here on counts anew.
    const { count, marker } = pendingBirth(this.#preferences, accountId);
    const birth = this.#birthItem();
    // Something is marked as waiting but gives no item to send, so the mark is settled here.
    if (marker !== undefined && !birth)
      await this.#during(settlePendingBirth(this.#preferences, accountId, count));
    const more = [seed, birth].flatMap((item) => (item && !this.#isRefused(item) ? [item] : []));
    const batch = [...candidates, ...more];
    if (batch.length === 0) return false;
    try {
      await this.#settle(batch, await this.#push(batch), count);
      // A full page may have left some behind: after 500 settings there is another round, after
      // 499 there is none.
      return candidates.length === pageLength;
    } catch (error) {
      // The index is the place in this batch, so the batch must stay in the order it was sent.
      // Without an index, -1 finds no item and the error is thrown on.
      const item = isRefusalOfItem(error) ? batch[error.index ?? -1] : undefined;
      if (!item) throw error;
      // The others still go.
      await this.#leaveOut(item);
      // The next round builds its batch anew, without the item just left out.
      return true;
    }
  }

  #push(items: readonly ItemRecord[]): Promise<readonly PushResultEntry[]> {
    const { remote, settings } = this.#parts;
    return this.#during(remote.pushItems(this.#turn.accountId, settings.deviceId, items));
  }

  #changedSettings(): readonly ItemRecord[] {
    const { accountId } = this.#turn;
    const nowMs = this.#now();
    const deferralOf = (item: ItemRecord) =>
      this.#items.findLive(accountId, 'local.flag', deferralId(item));
    // The seed can't turn up here, as it is not among the shared settings. It is added to the
    // batch separately.
    return this.#items
      .itemTableOf(accountId)
      .itemsOfKind('setting')
      .filter(
        (item) =>
          item.dirty &&
          isPushableSetting(item) &&
          !this.#isRefused(item) &&
          !isDeferredSetting(item, deferralOf(item), nowMs),
      );
  }

  /**
   * Built afresh for each push rather than read from the item table, since the id is kept in the
   * preferences.
   */
  async #seedItem(updatedAt: number): Promise<ItemRecord> {
    return {
      kind: 'setting',
      recordId: 'seedId',
      payload: { value: await this.#ensureSeed() },
      updatedAt,
      deviceId: this.#parts.settings.deviceId,
      deleted: false,
      dirty: false,
      serverSeq: undefined,
    };
  }

  #birthItem(): ItemRecord | undefined {
    const stamp = { deviceId: this.#parts.settings.deviceId, nowMs: this.#now() };
    return natalPushItem(this.#preferences, this.#turn.accountId, stamp);
  }

  async #settle(
    batch: readonly ItemRecord[],
    results: readonly PushResultEntry[],
    birthCount: number,
  ): Promise<void> {
    const sent: SentSetting[] = [];
    for (const { kind, recordId, isAccepted, serverSeq } of results) {
      // Results are matched by kind and id, not by place. One that fits nothing in the batch is
      // skipped.
      const item = batch.find((each) => each.kind === kind && each.recordId === recordId);
      if (!item) continue;
      if (isSeed(item)) await this.#settleSeed(item, isAccepted);
      else if (isBirth(item)) await this.#settleBirth(item, isAccepted, birthCount);
      else sent.push({ item, isAccepted, serverSeq });
    }
    await this.#during(noteSentSettings(this.#items, this.#turn.accountId, sent));
  }

  async #noteSeedSent({ payload }: ItemRecord): Promise<void> {
    const { accountId } = this.#turn;
    // A backup may have brought another one meanwhile.
    if (readSeedId(this.#preferences, accountId) === payload?.value)
      await markSeedSent(this.#preferences, accountId, this.#now());
  }

  async #settleSeed(seed: ItemRecord, isAccepted: boolean): Promise<void> {
    if (isAccepted) return this.#noteSeedSent(seed);
    // Drops needsPush and sets pending, so the repeated pass pulls in full and takes the server's
    // id without comparing times.
    await markSeedRefused(this.#preferences, this.#turn.accountId);
    this.isRepeatWanted = true;
  }

  async #settleBirth(item: ItemRecord, isAccepted: boolean, count: number): Promise<void> {
    const { accountId } = this.#turn;
    if (isAccepted) await writeNatalVersion(this.#preferences, accountId, item);
    // Settled after a refusal, too, with the count read before the item was built.
    await settlePendingBirth(this.#preferences, accountId, count);
    if (isAccepted) return;
    // Asking for a repeat is not enough: with the cursor at 40, the server's birth at 25 would not
    // be news. From 0 it is.
    await writeSettingsCursor(this.#database, accountId, 0, this.#now());
    this.isRepeatWanted = true;
  }

  #isRefused(item: ItemRecord): boolean {
    return this.#turn.refused.has(refusalKey(item));
  }

  #refuse(item: ItemRecord): void {
    this.#turn.refused.add(refusalKey(item));
  }

  async #leaveOut(item: ItemRecord): Promise<void> {
    console.warn(`SettingsSync: server rejected ${item.kind}/${item.recordId}`, loggedItem(item));
    // The set lasts as long as the caller keeps it, whereas a deferral is stored with the
    // account's items.
    if (!isDeferrable(item)) return this.#refuse(item);
    // The deferral holds for one state only. If a name changed at 1000 is refused and changed
    // again at 2000, v no longer matches and the new one may go at once.
    const payload = { v: item.updatedAt, at: this.#now() };
    const deferral = { kind: 'local.flag', id: deferralId(item), payload };
    await this.#during(this.#items.setItemValues(this.#turn.accountId, [deferral]));
  }
}
