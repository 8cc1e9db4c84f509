import { canonicalJson } from '#base/canonical-json.ts';
import { canonicalJsonSha256 } from '#base/digests.ts';
import type { JsonObject } from '#base/json.ts';
import { uuidV5 } from '#base/uuid.ts';
import { readingAt } from '#calendar/clock-reading.ts';
import { gregorianDateText } from '#calendar/gregorian.ts';
import { instantText } from '#calendar/instant-text.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';

/** How a snapshot came to be: with the entry, later from today's rules, or kept by an older app. */
export type Provenance =
  'frozen_at_creation' | 'reconstructed_current_materials' | 'device_preserved_original';

const fingerprints = new WeakMap<JsonObject, string>();

/** Two casts with the same inputs have the same one. */
export function inputFingerprint(input: JsonObject): string {
  const known = fingerprints.get(input) ?? canonicalJsonSha256(input);
  fingerprints.set(input, known);
  return known;
}

/** The same reading is the same entry on every device. */
export function readingEntryId(readingRecordId: string, input: JsonObject): string {
  return uuidV5(canonicalJson([readingRecordId, inputFingerprint(input)]));
}

/** For a reading whose former entry was deleted for good. */
export const nextEntryId = (spentId: string): string => uuidV5(`entry-after:${spentId}`);

function signSnapshotId(readingRecordId: string, input: JsonObject): string {
  return uuidV5(`snapshot:${readingRecordId}:${inputFingerprint(input)}`);
}

export function completedSnapshotId(entryId: string, result: unknown): string {
  return uuidV5(`snapshot-completion:${entryId}:${canonicalJsonSha256(result)}`);
}

export function buildEntryPayload(
  sign: SignResult,
  readingRecordId: string,
  snapshotId: string,
): JsonObject {
  const { instantMs, tzOffsetMinutes, tzLabel } = sign.input;
  return {
    readingRecordId,
    inputFingerprint: inputFingerprint(SignEngine.toJson(sign.input)),
    signId: sign.id,
    title: sign.content.title,
    // The date where the cast was made, whatever zone the device is in by now.
    displayDate: gregorianDateText(readingAt(instantMs, tzOffsetMinutes)),
    timezone: tzLabel,
    aiPolicy: 'conversation_only',
    memoryEnabled: false,
    signShelfHidden: false,
    signSnapshotId: snapshotId,
  };
}

/** What the user saw when the sign was cast, for the time when rules and texts are others. */
export function buildSignSnapshot(
  sign: SignResult,
  provenance: Provenance,
  readingRecordId: string,
): JsonObject & { readonly id: string } {
  const input = SignEngine.toJson(sign.input);
  const result = snapshotResult(sign);
  return {
    id: signSnapshotId(readingRecordId, input),
    input,
    result,
    rulesVersion: sign.rulesVersion,
    contentVersion: sign.contentVersion,
    provenance,
    hash: canonicalJsonSha256(result),
    insightSign: result.insightSign,
  };
}

function snapshotResult(sign: SignResult) {
  const { content, reading, facing } = sign;
  const insightSign = buildInsightSign(sign);
  return {
    insightSign,
    omenKey: sign.omenKey,
    content: {
      title: content.title,
      sceneName: content.sceneName,
      image: content.image,
      theme: content.theme,
      transition: content.transition,
      actions: insightSign.actions,
      nayin: content.nayin,
      nayinHint: content.nayinHint,
      evening: content.evening,
      gapTotal: content.gapTotal,
      gaps: content.gaps.map(({ condition, count }) => ({ key: condition, count })),
    },
    reading: {
      primary: reading.primary.number,
      changed: reading.changed?.number ?? null,
      movingLines: reading.movingLines,
    },
    calendar: insightSign.calendar,
    ...(facing && {
      facing: { degrees: facing.degrees, shan: facing.shan, bafang: facing.bafang },
    }),
  };
}

/** The sign in the words that the answering service reads. */
function buildInsightSign(sign: SignResult) {
  const { input, reading, calendar, content } = sign;
  const { pillars } = calendar;
  return {
    id: sign.id,
    hexagram: reading.primary.number,
    changed: (reading.changed ?? reading.primary).number,
    movingLines: reading.movingLines,
    question: input.question ?? input.text,
    calendar: {
      instant: instantText(input.instantMs),
      yearGanzhi: pillars.yearPair.name,
      monthGanzhi: pillars.monthPair.name,
      dayGanzhi: pillars.dayPair.name,
      hourGanzhi: pillars.hourPair.name,
      hourBranch: pillars.hourPair.branch,
      solarTerm: calendar.solarTerm.current,
      moonPhase: calendar.moonPhase,
    },
    actions: content.actions.map(({ id, text }) => ({ id, text })),
  };
}
