import { instantOf, type JsonObject, numberOf, objectIn, textOf, textsOf } from '#base/json.ts';

type ReadMember = (value: unknown) => unknown;
type Members = Readonly<Record<string, ReadMember>>;

const isTrue = (value: unknown): boolean => value === true;

/** A long text may stand in other records, which are named here. */
const longText = { body: textOf, parts: textsOf, sha256: textOf };

const photo = {
  sha256: textOf,
  width: numberOf,
  height: numberOf,
  bytes: numberOf,
  legacyRef: textOf,
  legacyCreatedAt: instantOf,
};

/** What the app reads of each kind of record, and how. */
const recordKinds = {
  /** A kept reading. */
  entry: {
    signId: textOf,
    signSnapshotId: textOf,
    readingRecordId: textOf,
    inputFingerprint: textOf,
    title: textOf,
    favorite: isTrue,
    signShelfHidden: isTrue,
    legacyIdentityAmbiguous: isTrue,
  },
  /** The sign of an entry, as it was computed then. */
  sign_snapshot: { entryId: textOf, input: objectIn, result: objectIn },
  note: {
    ...longText,
    entryId: textOf,
    conversationId: textOf,
    type: (value: unknown) => textOf(value) ?? 'note',
    missingMedia: isTrue,
    bodyRevision: textOf,
  },
  note_revision: { ...longText, noteId: textOf, entryId: textOf },
  content_part: { body: textOf, parentId: textOf, parentKind: textOf, entryId: textOf },
  /** A photo of a reading or a question; without an asset it tells of the photo itself. */
  attachment: {
    ...photo,
    entryId: textOf,
    assetId: textOf,
    position: numberOf,
    legacySlot: textOf,
  },
  /** A file. */
  asset: {
    ...photo,
    mime: textOf,
    localPath: textOf,
    uploadState: textOf,
    remoteAssetId: textOf,
  },
  action: {
    entryId: textOf,
    actionId: textOf,
    legacyActionId: textOf,
    origin: textOf,
    text: textOf,
    state: textOf,
    completed: isTrue,
    completedAt: numberOf,
    sourceRef: objectIn,
  },
  action_event: { entryId: textOf, actionId: textOf },
  conversation: { entryId: textOf, title: textOf, activeHead: textOf },
  message: {
    ...longText,
    entryId: textOf,
    conversationId: textOf,
    role: textOf,
    replyTo: textOf,
    assetIds: textsOf,
    reading: objectIn,
    legacyReading: objectIn,
  },
  recap: { ...longText, entryId: textOf, conversationId: textOf },
  topic: {},
  memory: {},
  followup: {},
} satisfies Readonly<Record<string, Members>>;

type RecordKinds = typeof recordKinds;

/** Records of newer versions may be of other kinds, and stay as they came. */
export type RecordKind = keyof RecordKinds;

interface KindUse {
  /** Whether it belongs to a guest's reading, as an account can take it over. */
  readonly isImported: boolean;
  readonly isSearched: boolean;
}

const kindUses = {
  entry: { isImported: true, isSearched: true },
  sign_snapshot: { isImported: true, isSearched: false },
  note: { isImported: true, isSearched: true },
  note_revision: { isImported: true, isSearched: false },
  content_part: { isImported: true, isSearched: false },
  attachment: { isImported: true, isSearched: false },
  asset: { isImported: false, isSearched: false },
  action: { isImported: true, isSearched: true },
  action_event: { isImported: true, isSearched: false },
  conversation: { isImported: true, isSearched: false },
  message: { isImported: true, isSearched: true },
  recap: { isImported: false, isSearched: true },
  topic: { isImported: false, isSearched: true },
  memory: { isImported: false, isSearched: true },
  followup: { isImported: false, isSearched: true },
} satisfies Readonly<Record<RecordKind, KindUse>>;

const kindsWith = (has: (kind: RecordKind) => boolean): ReadonlySet<string> =>
  new Set((Object.keys(recordKinds) as RecordKind[]).filter(has));

export const importableKinds = kindsWith((kind) => kindUses[kind].isImported);
export const searchableKinds = kindsWith((kind) => kindUses[kind].isSearched);

/** Of their texts, long ones may stand in parts. */
export const kindsWithLongTexts = kindsWith((kind) => 'parts' in recordKinds[kind]);

/** The payload of a record as one of its kind: each member as it should be, or missing. */
export type RecordView<Kind extends RecordKind> = {
  readonly [Name in keyof RecordKinds[Kind]]: ReturnType<
    Extract<RecordKinds[Kind][Name], ReadMember>
  >;
};

interface HasPayload {
  readonly payload: JsonObject;
}

/** Reads a member when it is asked for: some payloads are a text until then. */
function viewClass(members: Members) {
  class View {
    readonly record: HasPayload;

    constructor(record: HasPayload) {
      this.record = record;
    }
  }
  for (const [name, read] of Object.entries(members))
    Object.defineProperty(View.prototype, name, {
      get(this: View) {
        return read(this.record.payload[name]);
      },
    });
  return View;
}

const viewClasses = Object.fromEntries(
  Object.entries(recordKinds).map(([kind, members]) => [kind, viewClass(members)]),
);

/**
 * Looks at a record as one of that kind. Only to read: a payload may have more members than these,
 * so a changed one is always made from the payload itself.
 */
export function readAs<Kind extends RecordKind>(kind: Kind, record: HasPayload): RecordView<Kind> {
  return new viewClasses[kind]!(record) as unknown as RecordView<Kind>;
}

/** What the server is asked to do; a queued command of another version may ask for more. */
export type CommandName =
  | 'create_entry'
  | 'update_entry'
  | 'append_note'
  | 'edit_note'
  | 'append_attachment'
  | 'adopt_action'
  | 'complete_action'
  | 'reopen_action'
  | 'create_conversation'
  | 'trash'
  | 'restore'
  | 'undo'
  | 'purge'
  | 'import_guest'
  | 'import_legacy_ai';
