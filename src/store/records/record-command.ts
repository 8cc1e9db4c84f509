import { type JsonObject, objectIn, objectsIn, textOf } from '#base/json.ts';
import { randomUuidV4 } from '#base/uuid.ts';
import type { Row } from '#platform/database.ts';
import { type RecordEntity, readableRecords, recordFromJson } from './record-entity.ts';
import type { CommandName } from './record-kinds.ts';

/** A change on its way to the server. */
export interface RecordCommand {
  readonly operationId: string;
  readonly command: CommandName;
  /** The revision that was changed; missing for what is new. */
  readonly baseRevision?: number | undefined;
  readonly payload: JsonObject;
  /** What stood in a text's place on its writer's screen. It stays on this device. */
  readonly over?: string | undefined;
  /** The entry of a card that was washed away, where the command clears something of it. */
  readonly clears?: string | undefined;
}

/** A command that waits; once it is sealed, it is sent just so. */
export interface QueuedCommand extends RecordCommand {
  readonly isSealed?: boolean;
  /** What comes of it, where that is known without asking the server. */
  readonly answer?: PushResult;
}

export function newCommand(
  command: CommandName,
  payload: JsonObject,
  baseRevision?: number,
): RecordCommand {
  return { operationId: randomUuidV4(), command, baseRevision, payload };
}

export function commandToJson(command: RecordCommand): JsonObject {
  const { operationId, command: name, baseRevision, payload } = command;
  return {
    operationId,
    command: name,
    ...(baseRevision === undefined ? {} : { baseRevision }),
    payload,
  };
}

export function commandFromJson(json: JsonObject): RecordCommand {
  const { operationId, command, baseRevision, payload } = json;
  const members = objectIn(payload);
  const fits =
    typeof operationId === 'string' &&
    typeof command === 'string' &&
    (baseRevision == null || Number.isInteger(baseRevision)) &&
    members !== undefined;
  if (!fits) throw new TypeError('This is not a record command');
  return {
    operationId,
    command: command as CommandName,
    baseRevision: (baseRevision as number) ?? undefined,
    payload: members,
  };
}

export function commandFromOutboxRow(row: Row): RecordCommand {
  return commandFromJson({
    operationId: row.operation_id,
    command: row.command,
    baseRevision: row.base_revision,
    payload: JSON.parse(String(row.payload)),
  });
}

/** What the server answered to a command. */
export interface PushResult {
  /** "committed", "conflict" or another word of the server's. */
  readonly status: string;
  readonly entities: readonly RecordEntity[];
  readonly conflicts: readonly RecordEntity[];
}

export function pushResultFromJson(json: JsonObject): PushResult {
  if (json.operationId != null && typeof json.operationId !== 'string')
    throw new TypeError('An operation id must be a text');
  return {
    status: textOf(json.status) ?? 'rejected',
    entities: recordsIn(json.entities),
    conflicts: recordsIn(json.conflicts),
  };
}

/** One that can't be read takes nothing from the others: the next pull brings it once more. */
function recordsIn(value: unknown): readonly RecordEntity[] {
  if (value == null) return [];
  if (!Array.isArray(value)) throw new TypeError('Records must come as a list');
  return readableRecords(value, (element) => recordFromJson(objectIn(element) ?? {}));
}

export function isCommitted({ status }: PushResult): boolean {
  return status === 'committed';
}

export function isConflict({ status }: PushResult): boolean {
  return status === 'conflict';
}

const creators: ReadonlySet<string> = new Set<CommandName>(['create_entry', 'create_conversation']);

export function isCreator({ command }: RecordCommand): boolean {
  return creators.has(command);
}

/** Whether the server can't take the command before the other one. */
export function buildsOn({ payload }: RecordCommand, other: RecordCommand): boolean {
  const { id, entryId, conversationId } = payload;
  if (id !== undefined && id === other.payload.id) return true;
  const made = isCreator(other)
    ? [other.payload.id]
    : objectsIn(other.payload.records).map(({ id }) => id);
  return [id, entryId, conversationId].some((needed) => needed != null && made.includes(needed));
}

/**
 * The order to push in: as queued, but never a change before the command that makes its entry or
 * conversation.
 */
export function orderOutboxCommands(
  queued: readonly RecordCommand[],
  limit: number,
): RecordCommand[] {
  const makerOf = new Map(
    queued.filter(isCreator).map((command) => [command.payload.id, command] as const),
  );
  const ordered = new Map<string, RecordCommand>();
  const visited = new Set<string>();

  function add(command: RecordCommand): void {
    if (visited.has(command.operationId)) return;
    visited.add(command.operationId);
    const { id, entryId, conversationId } = command.payload;
    for (const needed of [id, entryId, conversationId]) {
      const maker = makerOf.get(needed);
      if (maker) add(maker);
    }
    ordered.set(command.operationId, command);
  }

  queued.forEach(add);
  return [...ordered.values()].slice(0, limit);
}
