/*
 * Draws readings out of one seeded generator and writes them to a store. A request is drawn for
 * each index, SignEngine computes the sign, and its entry comes first in the list, since the note,
 * the done action and the photo that may follow carry the entry's id. The outcome is a flat list
 * of changes with their commands, which keepMadeUpReadings hands on in one go. As one generator
 * serves the whole run, a draw that is added, dropped or moved changes what comes after it.
 */
import { sha256Hex } from '#base/digests.ts';
import { Mulberry32Random } from '#base/mulberry32-random.ts';
import { uuidV5 } from '#base/uuid.ts';
import { readingAt } from '#calendar/clock-reading.ts';
import { gregorianDateText } from '#calendar/gregorian.ts';
import {
  type CastingRequest,
  type CastMethod,
  castingRequest,
} from '#signs/engine/casting-request.ts';
import { castScenes } from '#signs/engine/scenes.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import type { SignPhotoRef } from '../photos/photo-ref.ts';
import { newRecordEntity } from '../records/record-entity.ts';
import type { RecordStore } from '../records/record-store.ts';
import { keepChanges } from './keep-changes.ts';
import type { RecordChange } from './record-repository.ts';
import { doneAction } from './sign-actions.ts';
import { newEntry } from './sign-entries.ts';
import { assetRecord, assetRecordId } from './sign-photos.ts';

/**
 * Taken in turn, not by chance, so they come equally often. Seven and the ten by which extras are
 * dealt out below share no factor, so 70 readings bring each method together with each last digit.
 */
const methods: readonly CastMethod[] = [
  'time',
  'text',
  'numbers',
  'dial',
  'coins',
  'observed',
  'daily',
];

/**
 * Asia/Shanghai stands here twice, so it gets about two picks in five.
 */
const zones = [
  { tzLabel: 'Asia/Shanghai', tzOffsetMinutes: 480 },
  { tzLabel: 'Asia/Shanghai', tzOffsetMinutes: 480 },
  { tzLabel: 'Asia/Tokyo', tzOffsetMinutes: 540 },
  { tzLabel: 'Asia/Kolkata', tzOffsetMinutes: 330 },
  { tzLabel: 'America/Phoenix', tzOffsetMinutes: -420 },
] as const;

const questions = [
  '要不要换一份工作？',
  'Should I write to her first?',
  '这次旅行往南还是往北？',
  'Is this the year to learn the cello?',
  '怎样和父亲好好谈一次？',
];

const noteParts = [
  '月亮很圆，院子里都是桂花香。',
  'Walked home by the river, the moon low over the bridge.',
  '他说：“先把门口的灯修好”，我们都笑了。',
  'She said "start with the smallest thing", so I did.',
  '下雨，读书，早睡。',
  'Called my brother. We talked about the old house.',
  '茶凉了才想起来喝。',
  'Nothing happened today, and that was fine.',
  '想慢一点，再慢一点。',
  'Found the letter between two books.',
];

const companions = ['', '家人', '友人', 'Mara', '同事'];
const places = ['', '河边', '案头', 'Lisbon', '郊外山径'];

const seedId = '00000000-0000-4000-8000-000000000000';
/**
 * Date.UTC counts months from zero, so the 1 is February. The span comes to 3,653 days.
 */
const firstCastMs = Date.UTC(2016, 1, 10);
const lastCastMs = Date.UTC(2026, 1, 10);

export interface MadeUpOptions {
  /**
   * The readings are spread over the whole span, so another count gives other times even under the
   * same seed.
   */
  readonly count?: number;
  readonly seed?: number;
  /**
   * Goes into the ids of the photo assets; keepMadeUpReadings is told separately which scope to
   * write to.
   */
  readonly scope?: string;
}

/**
 * The readings of somebody who has used the app for ten years: all methods and scenes, several
 * zones, notes, questions, ticked actions and photos. The same seed gives the same ones; 2,000
 * readings come to 10,000 records.
 */
export function madeUpReadings(options: MadeUpOptions = {}): readonly RecordChange[] {
  const { count = 2000, seed = 1, scope = 'guest' } = options;
  const random = new Mulberry32Random(seed);
  const chance = () => random.next();
  // Both ends can come up: whole(1, 6) with a chance of 0.99 gives 1 + floor(5.94) = 6.
  const whole = (from: number, to: number) => from + Math.floor(chance() * (to - from + 1));
  const pick = <T>(items: readonly T[]): T => items[whole(0, items.length - 1)]!;

  function request(index: number): CastingRequest {
    const stepMs = (lastCastMs - firstCastMs) / count;
    const methodKind = methods[index % methods.length]!;
    const zone = pick(zones);
    // Each reading falls somewhere within a slot of its own, so times rise with the index. With
    // 2,000 readings a slot is about 1.83 days, and index 10 lies between 18.3 and 20.1 days after
    // the start.
    const instantMs = Math.floor(firstCastMs + (index + chance()) * stepMs);
    const seeded = { rule: 'now/1', layer: 0, seedId };
    // Built in full for each request: a question is drawn even where the method is not 'text', so
    // the draws that follow do not depend on the method.
    const byMethod: Partial<Record<CastMethod, Partial<CastingRequest>>> = {
      time: seeded,
      text: { ...seeded, layer: 2, question: pick(questions) },
      daily: {
        ...seeded,
        rule: 'daily-seed/2',
        anchorDate: gregorianDateText(readingAt(instantMs, zone.tzOffsetMinutes)),
      },
    };
    return castingRequest({
      ...byMethod[methodKind],
      ...zone,
      instantMs,
      homeTimezone: zone.tzLabel,
      methodKind,
      scene: pick(castScenes).key,
      place: pick(places),
      companion: pick(companions),
      a: whole(1, 999),
      b: whole(1, 999),
      upper: whole(1, 8),
      lower: whole(1, 8),
      moving: whole(1, 6),
      coins: Array.from({ length: 6 }, () => whole(6, 9)),
      objectNumber: whole(1, 8),
      directionTrigram: whole(1, 8),
      pillarDayPolicy: 'civil_00',
      clockPolicy: 'civil',
      solarRule: 'solar-vsop87d-189/2',
      hashRule: 'fnv1a-scalar/2',
      lunarRule: 'lunar-hko/2',
    });
  }

  function note(entryId: string, nowMs: number): RecordChange {
    const id = uuidV5(`made-up-note:${entryId}`);
    const body = Array.from({ length: whole(1, 4) }, () => pick(noteParts)).join('\n');
    const payload = { entryId, type: 'note', body };
    const records = [newRecordEntity({ id, kind: 'note', payload }, nowMs)] as const;
    return { command: 'append_note', records, payload: { id, ...payload } };
  }

  function photo(entryId: string, nowMs: number): RecordChange {
    // The digest of a text made from the entry's id, not of a picture; no photo file is written
    // here.
    const photoId = sha256Hex(`made-up-photo:${entryId}`);
    const ref = { photoId, width: 2048, height: 1536 };
    return madeUpAttachment(ref, { scope, entryId, position: 0, nowMs });
  }

  // The last digit of the index decides: 0 goes without a note, 1 to 6 get a note, an action and a
  // photo, 7 to 9 just a note. With two records to an entry and one to an action, ten readings
  // give 20 + 9 + 7 + 14 = 50 records.
  return Array.from({ length: count }, (_, index) => index).flatMap((index) => {
    const sign = SignEngine.compute(request(index));
    const nowMs = sign.input.instantMs + 60_000;
    const entry = newEntry(sign, sign.id, nowMs);
    const entryId = entry.records[0].id;
    const [action] = sign.content.actions;
    return [
      entry,
      ...(index % 10 === 0 ? [] : [note(entryId, nowMs)]),
      ...(index % 10 < 7 && action ? [doneAction(entryId, action, nowMs)] : []),
      ...(index % 10 < 7 ? [photo(entryId, nowMs)] : []),
    ];
  });
}

interface AttachmentPlace {
  readonly scope: string;
  readonly entryId: string;
  readonly position: number;
  readonly nowMs: number;
}

/**
 * Gives two records, the attachment and the asset it points to by assetId. The photo must have a
 * photoId, since both ids in the payload come from it.
 */
export function madeUpAttachment(
  photo: SignPhotoRef,
  { scope, entryId, position, nowMs }: AttachmentPlace,
): RecordChange {
  const assetId = assetRecordId(scope, photo.photoId!);
  // Position 0 adds nothing to the name, while position 1 adds a "1", so several photos of one
  // entry get different ids.
  const id = uuidV5(`made-up-attachment:${entryId}${position || ''}`);
  const payload = { entryId, assetId, sha256: photo.photoId!, caption: '', position };
  const attachment = newRecordEntity({ id, kind: 'attachment', payload }, nowMs);
  const records = [attachment, assetRecord(assetId, photo, nowMs)] as const;
  return { command: 'append_attachment', records, payload: { id, ...payload } };
}

/** Keeps them all at once, with the commands that would have told the server of each. */
export async function keepMadeUpReadings(
  store: RecordStore,
  scope: string,
  changes: readonly RecordChange[],
): Promise<void> {
  // Has to be over before the checkpoint, which can only move what the log already holds.
  await keepChanges(store, scope, changes);
  // So much in the write-ahead log would keep the next start busy.
  await store.database.query('PRAGMA wal_checkpoint(TRUNCATE)');
}
