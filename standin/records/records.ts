/*
 * Answers the routes by which devices send commands and fetch changed records. A posted command
 * first meets the filtering and postponing switches; then an operation id already in the person's
 * log gets its old answer back, and a new one runs and is written to that log. The changes route
 * pages through the same log by running number. The set of filtered ids is held in memory and
 * belongs to one call of the factory.
 */
import { integerOf, textOf } from '../../src/base/json.ts';
import type { RecordEntity } from '../../src/store/records/record-entity.ts';
import type { ApiRequest, ApiService, BackendGround } from '../ground/api-service.ts';
import { Refusal } from '../ground/api-service.ts';
import { foreignPage } from '../ground/misbehaviour.ts';
import { escaped } from '../ground/standin-page.ts';
import { switchOf } from '../ground/switch.ts';
import { commands, StaleCommand } from './commands.ts';
import { type PersonLog, personLogs } from './person-log.ts';

interface CommandAnswer {
  readonly status: 'committed' | 'conflict';
  readonly entities: readonly RecordEntity[];
  readonly conflicts: readonly RecordEntity[];
}

const committed = (entities: readonly RecordEntity[]): CommandAnswer => ({
  status: 'committed',
  entities,
  conflicts: [],
});

const conflicting = (...conflicts: readonly RecordEntity[]): CommandAnswer => ({
  status: 'conflict',
  entities: [],
  conflicts,
});

const pageLimit = 200;
/** Of a kind that no app can read. */
const unreadable = { id: 7, kind: null, payload: 'unreadable' };

/** What people keep, and the changes that their devices send and fetch. */
export function records(ground: BackendGround): ApiService {
  const logs = personLogs(ground);
  const nextCommand = switchOf('runs', 'conflicts', 'isRefused', 'isUnknown', 'isFiltered');
  /** Some filter on the way dislikes them, however often they come. */
  const filtered = new Set<string>();
  // Nothing below sets these two back, so unlike nextCommand they hold for request after request.
  const migration = switchOf('done', 'inProgress');
  const unreadableRecord = switchOf('none', 'inPages', 'inAnswers');

  /** What somebody chose for the next command holds for one. */
  function takeNext() {
    const { value } = nextCommand;
    nextCommand.value = 'runs';
    return value;
  }

  function run(log: PersonLog, { body }: ApiRequest, operationId: string): CommandAnswer {
    // Taken before the command is looked up, so even an unknown command uses up the choice.
    const next = takeNext();
    if (next === 'isRefused') throw new Refusal(400, 'invalid_field', { retryable: false });
    const payload = body.payload as Readonly<Record<string, unknown>>;
    const current = log.record(payload.id);
    // If the log has no record under this id, the conflict goes out with an empty list.
    if (next === 'conflicts') return conflicting(...(current ? [current] : []));
    const command = commands[String(body.command) as keyof typeof commands];
    if (!command) throw new Refusal(400, 'unknown_command', { retryable: false });
    try {
      const { baseRevision } = body;
      const entities = command({ log, payload, baseRevision, nowMs: ground.clock.now() });
      // Written before the answer is returned, so that a repeat of the operation finds its
      // entities and doesn't run twice.
      log.write({ operationId, entities });
      return committed(entities);
    } catch (error) {
      // Only a stale command becomes a conflict; other errors, a failed write among them, go on to
      // the caller. A conflict leaves nothing in the log, so the same operation id runs anew when
      // it is sent again.
      if (!(error instanceof StaleCommand)) throw error;
      return conflicting(error.current);
    }
  }

  // The extra record is put into the answer alone, not into the log. It doesn't count towards
  // limit or cursor: a full page of 200 goes out as 201.
  const shown = (list: readonly RecordEntity[], place: 'inPages' | 'inAnswers') =>
    unreadableRecord.value === place ? [unreadable, ...list] : list;

  return {
    name: 'records',
    switches: { nextCommand, migration, unreadableRecord },
    forget: (personId) => logs.forget(personId),
    routes: {
      'POST /api/v3/records/commands'(person, request) {
        const operationId = textOf(request.body.operationId);
        if (!operationId || typeof request.body.payload !== 'object')
          throw new Refusal(400, 'bad_request', { retryable: false });
        // The id is remembered while the switch goes back, so repeats of this command stay
        // filtered and others pass.
        if (nextCommand.value === 'isFiltered') {
          takeNext();
          filtered.add(operationId);
        }
        if (filtered.has(operationId)) return foreignPage(403);
        if (nextCommand.value === 'isUnknown') {
          takeNext();
          return { operationId, status: 'postponed' };
        }
        const log = logs.of(person.id);
        // Whoever asks again didn't hear the answer.
        const entities = log.answerTo(operationId);
        // An empty list counts as an answer too, so an operation that changed nothing isn't run
        // again. A repeat also leaves a chosen conflict or refusal for the next new command.
        const answer = entities ? committed(entities) : run(log, request, operationId);
        return { operationId, ...answer, entities: shown(answer.entities, 'inAnswers') };
      },
      'GET /api/v3/records/changes'(person, { url }) {
        if (migration.value === 'inProgress') throw new Refusal(503, 'migration_in_progress');
        const since = Number(url.searchParams.get('since') ?? 0);
        if (integerOf(since) === undefined) throw new Refusal(400, 'invalid_cursor');
        // Missing, zero or unreadable limits become 200 here, and larger ones are cut below: 500
        // gives 200.
        const limit = Number(url.searchParams.get('limit')) || pageLimit;
        const page = logs.of(person.id).changesSince(since, Math.min(limit, pageLimit));
        return { ...page, records: shown(page.records, 'inPages') };
      },
    },
    panel: () => {
      const lines = ground.people.all.map(({ id, displayName }) => {
        // Counts records, not changes. Asking opens the person's log, which reads its file the
        // first time.
        const { length } = logs.of(id).records;
        return `<li>${escaped(displayName ?? id.slice(0, 8))}: ${length}</li>`;
      });
      return `<h2>Records</h2><ul>${lines.join('')}</ul>`;
    },
  };
}
