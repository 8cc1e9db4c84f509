import { onTestFinished, vi } from 'vitest';
import { personLogs } from '../../../../standin/records/person-log.ts';
import { castOn } from '../../stores.fixture.ts';
import { syncedDevices } from '../synced-devices.fixture.ts';
import { TrialChance } from './trial-chance.fixture.ts';
import { differencesOn, isShown, namesInQuarrel } from './trial-end.fixture.ts';
import { TrialLedger } from './trial-ledger.fixture.ts';
import { TrialNetwork } from './trial-network.fixture.ts';
import { type Act, TrialPerson } from './trial-person.fixture.ts';

export interface TrialPlan {
  readonly seed: string;
  /** The steps that are taken; what one finds doesn't depend on the others. */
  readonly steps: readonly number[];
  readonly allows?: (act: Act) => boolean;
}

export interface TrialResult {
  readonly log: readonly string[];
  /** What is wrong in the end. */
  readonly faults: readonly string[];
}

const roundLimit = 60;
const taps = 3;
const realTurn = globalThis.setImmediate;

/** Lets all that goes on by itself come to its end. */
async function quiet(): Promise<void> {
  for (let round = 0; round < 3; round++) {
    await new Promise((resolve) => realTurn(resolve));
    vi.advanceTimersByTime(0);
  }
}

async function until<T>(work: Promise<T>): Promise<T> {
  let isOver = false;
  void work
    .catch(() => {})
    .finally(() => {
      isOver = true;
    });
  while (!isOver) await quiet();
  return work;
}

/** Two devices of one person over a bad network: whatever happens, nothing that was written is lost. */
export async function runTrial({
  seed,
  steps,
  allows = () => true,
}: TrialPlan): Promise<TrialResult> {
  let chance = new TrialChance(seed, -1);
  const ids = vi.spyOn(crypto, 'randomUUID').mockImplementation(() => chance.uuid());
  const log: string[] = [];
  const network = new TrialNetwork((line) => log.push(line));
  const ledger = new TrialLedger();
  const signs = [3, 4, 5].map(castOn);
  const { backend, device } = syncedDevices();
  let nowMs = Date.UTC(2026, 5, 1);
  const people: TrialPerson[] = [];
  for (const name of ['A', 'B']) {
    const own = await device();
    Object.assign(own.platform.clock, { now: () => nowMs++ });
    await own.signIn();
    network.connect(name, own.http);
    people.push(new TrialPerson(name, own, signs, ledger));
  }
  for (const person of people) person.restarted();
  vi.useFakeTimers({
    toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'performance'],
  });
  onTestFinished(() => {
    vi.useRealTimers();
    ids.mockRestore();
  });

  const wait = async (ms: number) => {
    nowMs += ms;
    backend.time.nowMs += 1;
    vi.advanceTimersByTime(ms);
    await quiet();
  };
  async function restart(person: TrialPerson): Promise<void> {
    log.push(`${person.name} starts anew`);
    network.forget(person.name);
    await until(person.device.restart());
    person.restarted();
    void person.device.pass();
  }

  /** One thing that happens. */
  async function take(step: number): Promise<void> {
    const person = chance.oneOf(people);
    const { name, device } = person;
    if (network.isBusy && chance.is(0.7)) return network.move(chance);
    if (device.memory.hasEnded()) return restart(person);
    const event = chance.weighted({ act: 30, pass: 5, offline: 2, online: 4, end: 1, rest: 2 });
    if (event === 'act') log.push(`${step}: ${name} ${person.act(chance, step, allows)}`);
    if (event === 'pass') void device.pass();
    if (event === 'online') network.switchOn(name);
    if (event === 'offline') network.switchOff(name);
    if (event === 'rest') await wait(chance.oneOf([1000, 6000, 200_000]));
    if (event === 'online' || event === 'offline') log.push(`${step}: ${name} ${event}`);
    if (event === 'end') {
      log.push(`${step}: ${name} will end`);
      device.memory.end(chance.upTo(12));
    }
  }

  /** Anybody may end them by another name. */
  async function noteQuarrels(): Promise<void> {
    for (const { device } of people) ledger.end(await namesInQuarrel(device), 'quarrel');
  }

  for (const step of steps) {
    chance = new TrialChance(seed, step);
    await take(step);
    await wait(chance.upTo(300));
    await noteQuarrels();
  }

  chance = new TrialChance(seed, -2);
  log.push('The network is well');
  await network.bringStrays();
  for (const person of people) {
    network.switchOn(person.name);
    await restart(person);
  }
  const waits = async () => {
    const counts = people.map(async ({ device }) => {
      const [row] = await device.database.query(
        `SELECT (SELECT COUNT(*) FROM records_v3_outbox WHERE state='queued')
          + (SELECT COUNT(*) FROM records_v3_meta WHERE key LIKE 'removal:%') AS count`,
      );
      return Number(row!.count);
    });
    return (await Promise.all(counts)).some((count) => count > 0);
  };
  let calmRounds = 0;
  let round = 0;
  for (; round < roundLimit && calmRounds < 3; round++) {
    // As after a tap on the sync row: what was refused goes out once more.
    const isTapped = round < taps;
    for (const { device } of people) void (isTapped ? device.engine.syncNow() : device.pass());
    await quiet();
    while (network.isBusy) {
      await network.calm();
      await quiet();
      await noteQuarrels();
    }
    await wait(2000);
    calmRounds = isTapped || (await waits()) ? 0 : calmRounds + 1;
  }
  const faults = round === roundLimit ? ['Something waits for ever'] : [];

  const { scope } = people[0]!.device.readings;
  const server = personLogs(backend).of(scope).records;
  const quarrels = (
    await Promise.all(people.map((person) => namesInQuarrel(person.device)))
  ).flat();
  for (const person of people) {
    const lost = ledger.kept.filter((written) => !isShown(person.device, written, quarrels));
    faults.push(
      ...lost.map(({ word }) => `${word} is lost on ${person.name}`),
      ...differencesOn(person.device, server, quarrels).map((told) => `${person.name}: ${told}`),
    );
  }
  return { log, faults };
}
