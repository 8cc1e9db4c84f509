import { type JsonObject, objectInText } from '#base/json.ts';
import type { DatabaseAccess, Row, Statement } from '#platform/database.ts';
import { insertRow } from '../database/rows.ts';
import type { RecordStore } from './record-store.ts';
import { questionsUnderWay } from './under-way.ts';

/** A question on its way to the answering service: the payload with its "id" and "state". */
export type Intent = JsonObject;

/** Of a damaged one nothing is left that could be sent: it counts as one that gets no answer. */
function intentOf({ id, state, payload }: Row): Intent {
  const stored = objectInText(payload);
  return stored ? { ...stored, id, state } : { id, state: 'withheld' };
}

export async function getIntent(
  { database }: RecordStore,
  scope: string,
  id: string,
): Promise<Intent | undefined> {
  const sql = 'SELECT * FROM records_v3_intents WHERE scope=? AND id=?';
  const [row] = await database.query(sql, [scope, id]);
  return row && intentOf(row);
}

export async function listIntents({ database }: RecordStore, scope: string): Promise<Intent[]> {
  const sql = 'SELECT * FROM records_v3_intents WHERE scope=?';
  return (await database.query(sql, [scope])).map(intentOf);
}

/** Before the sign's id, the key in the meta of a scope under which a question is being written. */
export const askDraftPrefix = 'draft:ask:';

/** Deletes all questions of a scope, also those that were only begun. */
export const withoutQuestions = (scope: string): readonly Statement[] => [
  { sql: 'DELETE FROM records_v3_intents WHERE scope=?', args: [scope] },
  {
    sql: 'DELETE FROM records_v3_meta WHERE scope=? AND (key GLOB ? OR key GLOB ?)',
    args: [scope, `${askDraftPrefix}*`, questionsUnderWay],
  },
];

export interface IntentGuards {
  /** Writes only while the intent is in this state. */
  readonly expectedState?: string;
  /** Writes only while the intent's payload has these values. */
  readonly expectedValues?: JsonObject;
  /** Writes only if the scope's other intents, as they are then, allow it. */
  readonly isFree?: (others: readonly Intent[]) => boolean;
}

type WholeIntent = Intent & { readonly id: string; readonly state: string };

export const intentRow = (scope: string, { id, state, ...payload }: WholeIntent): Statement =>
  insertRow('records_v3_intents', { scope, id, state, payload: JSON.stringify(payload) });

/** Writes an intent unless it has moved on meanwhile, and tells whether it did. */
export async function putIntentGuarded(
  store: RecordStore,
  scope: string,
  intent: WholeIntent,
  { expectedState, expectedValues = {}, isFree }: IntentGuards = {},
): Promise<boolean> {
  if (!store.isScopeWritable(scope)) return false;
  const { id } = intent;
  return store.writeRecords(scope, async ({ transaction }) => {
    const isGuarded = expectedState !== undefined || Object.keys(expectedValues).length > 0;
    if (isGuarded && !(await isAsExpected(transaction))) return false;
    if (isFree && !isFree(await othersIn(transaction))) return false;
    await transaction.batch([intentRow(scope, intent)]);
    return true;
  });

  async function othersIn(transaction: DatabaseAccess): Promise<readonly Intent[]> {
    const sql = 'SELECT id, state, payload FROM records_v3_intents WHERE scope=? AND id<>?';
    return (await transaction.query(sql, [scope, id])).map(intentOf);
  }

  async function isAsExpected(transaction: DatabaseAccess): Promise<boolean> {
    const sql = 'SELECT id, state, payload FROM records_v3_intents WHERE scope = ? AND id = ?';
    const [row] = await transaction.query(sql, [scope, id]);
    if (!row) return false;
    const stored = intentOf(row);
    return (
      (expectedState === undefined || stored.state === expectedState) &&
      Object.entries(expectedValues).every(([key, value]) => stored[key] === value)
    );
  }
}
