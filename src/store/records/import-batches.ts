/*
 * Turns the records of an import into batches within the limits below. A record too large as JSON
 * first has its long text cut into part records. The results become nodes linked by the ids they
 * name, and linked nodes form groups. A group that fits is one batch in its given order; a larger
 * one is sorted so that what is referred to goes first, then packed. Apart from that,
 * importGroupCommand wraps one batch in a command with a repeatable id.
 */
import { canonicalJsonSha256, sha256Hex } from '#base/digests.ts';
import { type JsonObject, objectIn, textOf } from '#base/json.ts';
import { utf8Bytes } from '#base/utf8-bytes.ts';
import { uuidV5 } from '#base/uuid.ts';
import type { RecordCommand } from './record-command.ts';
import { kindsWithLongTexts } from './record-kinds.ts';

/** The JSON form of a record, on its way into an account. */
export type ImportRecord = JsonObject;

const recordByteLimit = 60_000;
/**
 * Counts the bare text in UTF-8, whereas the record limit counts the whole JSON form.
 */
const partByteLimit = 40_000;
const batchRecordLimit = 100;
const batchByteLimit = 1_500_000;

const byteLength = (text: string) => utf8Bytes(text).length;
const jsonByteLength = (value: unknown) => byteLength(JSON.stringify(value));

const payloadOf = (record: ImportRecord): JsonObject => objectIn(record.payload) ?? {};

/** The records with over-long texts cut into parts, each part before what it belongs to. */
export function prepareImportRecords(records: readonly ImportRecord[]): ImportRecord[] {
  return records.flatMap((record) => {
    const copy = structuredClone(record);
    return jsonByteLength(copy) <= recordByteLimit ? [copy] : cutLongText(copy);
  });
}

function cutLongText(record: ImportRecord): ImportRecord[] {
  const { body, content, ...payload } = payloadOf(record);
  const text = body ?? content;
  if (typeof text !== 'string' || !kindsWithLongTexts.has(textOf(record.kind) ?? ''))
    throw tooLarge(record);
  const isNote = record.kind === 'note';
  // A note's parts hang on a new revision, those of other kinds on the record itself. The
  // revision's id comes from the note's id and text, so the same import gives the same ids again.
  const owner = isNote
    ? {
        id: uuidV5(`import-body:${record.id}:${canonicalJsonSha256(text)}`),
        kind: 'note_revision',
      }
    : { id: record.id, kind: record.kind };
  // Null stays in the JSON, where undefined would be left out.
  const { entryId = null } = payload;

  // The index in the id tells parts with equal text apart.
  const parts = partsOf(text).map((part, index) => ({
    ...record,
    id: uuidV5(`content:${owner.id}:${index}:${canonicalJsonSha256(part)}`),
    kind: 'content_part',
    payload: {
      parentId: owner.id,
      parentKind: owner.kind,
      entryId,
      body: part,
      sha256: sha256Hex(part),
    },
  }));
  const references = { parts: parts.map((part) => part.id), sha256: sha256Hex(text) };

  const revisions = isNote
    ? [{ ...record, ...owner, payload: { noteId: record.id, entryId, ...references } }]
    : [];
  const rest = {
    ...record,
    payload: { ...payload, ...(isNote ? { bodyRevision: owner.id } : references) },
  };
  // Other members may be too long as well, and those can't be cut.
  if (jsonByteLength(rest) > recordByteLimit) throw tooLarge(record);
  return [...parts, ...revisions, rest];
}

function tooLarge(record: ImportRecord): Error {
  return new Error(`oversized_entity_source_retained:${record.id}`);
}

/** Cut between characters, never within one. */
function partsOf(text: string): string[] {
  const parts: string[] = [];
  let part = '';
  let bytes = 0;
  // Iterating a string gives whole code points, so a surrogate pair stays in one piece. A code
  // point has at most 4 bytes, so no empty part is pushed.
  for (const character of text) {
    const size = byteLength(character);
    if (bytes + size > partByteLimit) {
      parts.push(part);
      part = '';
      bytes = 0;
    }
    part += character;
    bytes += size;
  }
  return part === '' ? parts : [...parts, part];
}

const referringMembers = [
  'entryId',
  'conversationId',
  'noteId',
  'actionId',
  'parentId',
  'signSnapshotId',
  'bodyRevision',
  'sourceMessageId',
  'topicId',
] as const;

/**
 * Gives whatever stands in those places, undefined too; the lookup by id passes over what it
 * doesn't find. A cut text makes a circle: parts name their owner in parentId, and the owner lists
 * them in parts. So they stay in one component even when their group is split.
 */
function referencesOf(record: ImportRecord): unknown[] {
  const payload = payloadOf(record);
  const listed = (value: unknown) => (Array.isArray(value) ? value : []);
  return [
    ...referringMembers.map((member) => payload[member]),
    ...listed(payload.parts),
    ...listed(payload.sourceRefs).map((source) => source?.objectId ?? source?.id),
    objectIn(payload.sourceRef)?.objectId,
  ];
}

/** A record of the import with those others of it that it names. */
interface Node {
  readonly record: ImportRecord;
  readonly bytes: number;
  readonly references: Node[];
}

/** Batches that the server can each take as one: whatever belongs together stays so, if it fits. */
export function groupImportRecords(records: readonly ImportRecord[]): ImportRecord[][] {
  const nodes = prepareImportRecords(records).map(
    (record): Node => ({ record, bytes: jsonByteLength(record), references: [] }),
  );
  // Of records with the same id, the last is the one that references lead to.
  const byId = new Map(nodes.map((node) => [node.record.id, node]));
  for (const node of nodes)
    for (const id of referencesOf(node.record)) {
      const target = byId.get(id);
      if (target) node.references.push(target);
    }
  return connectedGroups(nodes).flatMap((group) =>
    fits(group) ? [recordsOf(group)] : packed(dependencyOrder(group)).map(recordsOf),
  );
}

const recordsOf = (nodes: readonly Node[]) => nodes.map(({ record }) => record);

function fits(nodes: readonly Node[]): boolean {
  // The comma counted after the last record stands for the closing bracket: two records of 10
  // bytes give 1 + 11 + 11 = 23.
  const listBytes = nodes.reduce((sum, { bytes }) => sum + bytes + ','.length, '['.length);
  return nodes.length <= batchRecordLimit && listBytes <= batchByteLimit;
}

/** Nodes tied to one another, however far around; the order of the nodes stays. */
function connectedGroups(nodes: readonly Node[]): Node[][] {
  // Union-find: a node without an entry here is the root of its group.
  const parents = new Map<Node, Node>();
  function rootOf(node: Node): Node {
    let root = node;
    while (parents.has(root)) root = parents.get(root)!;
    // Points the nodes passed on the way straight at the root, which keeps later lookups short.
    for (let step = node; step !== root; ) {
      const next = parents.get(step)!;
      parents.set(step, root);
      step = next;
    }
    return root;
  }
  for (const node of nodes)
    for (const reference of node.references) {
      const [from, to] = [rootOf(node), rootOf(reference)];
      // A root set as its own parent would make rootOf loop forever.
      if (from !== to) parents.set(from, to);
    }
  const groups = new Map<Node, Node[]>();
  for (const node of nodes) {
    const root = rootOf(node);
    const group = groups.get(root);
    if (group) group.push(node);
    else groups.set(root, [node]);
  }
  return [...groups.values()];
}

/**
 * Sets of nodes that refer to each other in a circle, each set after all that it refers to: Tarjan's
 * strongly connected components. An own stack, because chains of references may be long.
 */
function dependencyOrder(group: readonly Node[]): Node[][] {
  const place = new Map(group.map((node, index) => [node, index]));
  const indexes = new Map<Node, number>();
  // The lowest visiting number found so far that a node leads back to among the open ones.
  const lowest = new Map<Node, number>();
  const open: Node[] = [];
  const isOpen = new Set<Node>();
  const components: Node[][] = [];

  function enter(node: Node): { node: Node; next: number } {
    indexes.set(node, indexes.size);
    lowest.set(node, indexes.get(node)!);
    open.push(node);
    isOpen.add(node);
    return { node, next: 0 };
  }
  const lower = (node: Node, index: number) => lowest.set(node, Math.min(lowest.get(node)!, index));

  for (const start of group) {
    if (indexes.has(start)) continue;
    const walk = [enter(start)];
    for (let step = walk.at(-1); step; step = walk.at(-1)) {
      // The step remembers its place in the references, so it resumes here once a reference it
      // entered is done.
      const reference = step.node.references[step.next];
      if (reference) {
        step.next += 1;
        if (!indexes.has(reference)) walk.push(enter(reference));
        else if (isOpen.has(reference)) lower(step.node, indexes.get(reference)!);
        continue;
      }
      walk.pop();
      const from = walk.at(-1);
      if (from) lower(from.node, lowest.get(step.node)!);
      // The node leads back to nothing earlier, so it and all above it in open form one component.
      if (lowest.get(step.node) === indexes.get(step.node)) {
        const component = open.splice(open.lastIndexOf(step.node));
        for (const node of component) isOpen.delete(node);
        // Back to the given order: a cut note, entered as first part, revision, note, other parts,
        // becomes parts, revision, note.
        components.push(component.sort((a, b) => place.get(a)! - place.get(b)!));
      }
    }
  }
  return components;
}

/** As few batches as the order allows; a component that is too large alone stays one batch. */
function packed(components: readonly (readonly Node[])[]): Node[][] {
  const batches: Node[][] = [];
  let batch: Node[] = [];
  for (const component of components) {
    // Without the length check, a first component that is too large would leave an empty batch
    // before it.
    if (batch.length > 0 && !fits([...batch, ...component])) {
      batches.push(batch);
      batch = [];
    }
    batch.push(...component);
  }
  return batch.length > 0 ? [...batches, batch] : batches;
}

interface ImportBatch {
  readonly parent: RecordCommand;
  readonly index: number;
  readonly records: readonly ImportRecord[];
  readonly deviceId: string;
}

/** Sent again, a batch has the same operation id, so the server takes it once. */
export function importGroupCommand(batch: ImportBatch): RecordCommand {
  const { parent, index, records, deviceId } = batch;
  // The hash goes into the operation id, so other records at the same index make another
  // operation.
  const manifestHash = canonicalJsonSha256(records);
  return {
    operationId: uuidV5(`import-group:${parent.operationId}:${index}:${manifestHash}`),
    command: parent.command,
    payload: { deviceId, records, manifestHash },
  };
}
