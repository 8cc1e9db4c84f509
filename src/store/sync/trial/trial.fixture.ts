import { onTestFinished, vi } from 'vitest';
import { personLogs } from '../../../../standin/records/person-log.ts';
import { guestScope } from '../../records/user-scope.ts';
import { castOn } from '../../stores.fixture.ts';
import { deleteAll, syncedDevices } from '../synced-devices.fixture.ts';
import { TrialChance } from './trial-chance.fixture.ts';
import {
  differencesOn,
  isShown,
  isWaiting,
  namesInQuarrel,
  storedWords,
  strayWords,
} from './trial-end.fixture.ts';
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

const events = {
  act: 30,
  pass: 5,
  isOffline: 2,
  isOnline: 4,
  ends: 1,
  rests: 2,
  changesAccount: 3,
};
const restsMs = [1000, 6000, 200_000];
/** After so many steps the network is well for a while, and everything has to be there. */
const stepsInStorm = 100;
/** Rounds of passes then: those in which somebody taps the sync row, and all. */
const taps = 3;
const mostRounds = 60;
/** After so many in which nothing waits any more, nothing else will come. */
const calmRounds = 3;

const realTurn = globalThis.setImmediate;

/** Lets all that goes on by itself come to its end. No time passes but what a step of the trial lets pass. */
async function quiet(): Promise<void> {
  for (let round = 0; round < 3; round++) {
    await new Promise((resolve) => realTurn(resolve));
    vi.advanceTimersByTime(0);
  }
}

/** Nothing comes of work that is given up. */
async function until<T>(
  work: Promise<T>,
  isGivenUp: () => boolean = () => false,
): Promise<T | undefined> {
  let isOver = false;
  const end = () => {
    isOver = true;
  };
  void work.then(end, end);
  while (!isOver && !isGivenUp()) await quiet();
  return isOver ? work : undefined;
}

/** Two devices of one person over a bad network: whatever happens, nothing that was written is lost. */
export async function runTrial({ seed, steps, allows }: TrialPlan): Promise<TrialResult> {
  const trial = new Trial(seed, allows);
  await trial.begin();
  let faults: readonly string[] = [];
  for (const [place, step] of steps.entries()) {
    await trial.take(step);
    const next = steps[place + 1] ?? Number.POSITIVE_INFINITY;
    // What is hidden might be found again by who casts the same card once more.
    if (Math.floor(next / stepsInStorm) > Math.floor(step / stepsInStorm))
      faults = [...(await trial.settle()), ...(await trial.mayDeleteAll())];
    if (faults.length > 0) break;
  }
  return { log: trial.log, faults };
}

class Trial {
  readonly log: string[] = [];
  readonly #seed: string;
  readonly #allows: (act: Act) => boolean;
  readonly #network = new TrialNetwork((line) => this.log.push(line));
  readonly #ledger = new TrialLedger();
  readonly #guestbook = new TrialLedger();
  readonly #devices = syncedDevices();
  readonly #people: TrialPerson[] = [];
  #chance: TrialChance;
  #nowMs = Date.UTC(2026, 5, 1);

  constructor(seed: string, allows: (act: Act) => boolean = () => true) {
    this.#seed = seed;
    this.#allows = allows;
    this.#chance = new TrialChance(seed, -1);
  }

  async begin(): Promise<void> {
    const ids = vi.spyOn(crypto, 'randomUUID').mockImplementation(() => this.#chance.uuid());
    const signs = [3, 4, 5].map(castOn);
    for (const name of ['A', 'B']) {
      const device = await this.#devices.device();
      Object.assign(device.platform.clock, { now: () => this.#nowMs++ });
      this.#network.connect(name, device.http);
      const [ledger, guestbook] = [this.#ledger, this.#guestbook];
      this.#people.push(new TrialPerson({ name, device, signs, ledger, guestbook }));
    }
    // Most people begin as guests.
    for (const sign of signs) await this.#people[0]!.device.readings.restoreSignEntry(sign);
    for (const person of this.#people) await person.signIn();
    vi.useFakeTimers({
      toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'performance'],
    });
    onTestFinished(() => {
      vi.useRealTimers();
      ids.mockRestore();
    });
  }

  /** Lets one thing happen. */
  async take(step: number): Promise<void> {
    this.#chance = new TrialChance(this.#seed, step);
    const person = this.#chance.oneOf(this.#people);
    if (this.#network.isBusy && this.#chance.is(0.7)) await this.#network.move(this.#chance);
    else if (person.device.memory.hasEnded()) await this.#restart(person);
    else await this.#meet(person, step);
    await this.#wait(this.#chance.upTo(300));
    await this.#noteQuarrels();
  }

  async #meet(person: TrialPerson, step: number): Promise<void> {
    const { name, device } = person;
    const event = this.#chance.weighted(events);
    const what = await this.#toldEvent(person, event, step);
    this.log.push(`${step}: ${name} ${what}`);
    if (event === 'pass') void device.pass();
    if (event === 'isOnline') this.#network.switchOn(name);
    if (event === 'isOffline') this.#network.switchOff(name);
    if (event === 'ends') device.memory.end(this.#chance.upTo(12));
    if (event === 'rests') await this.#wait(this.#chance.oneOf(restsMs));
  }

  async #toldEvent(person: TrialPerson, event: string, step: number): Promise<string> {
    if (event === 'act') return person.act(this.#chance, step, this.#allows);
    if (event !== 'changesAccount') return event;
    this.#network.forget(person.name);
    // An app that ends meanwhile answers no more.
    const { hasEnded } = person.device.memory;
    return (await until(person.changeAccount(this.#chance), hasEnded)) ?? 'ends';
  }

  async #wait(ms: number): Promise<void> {
    this.#nowMs += ms;
    this.#devices.backend.time.nowMs += 1;
    vi.advanceTimersByTime(ms);
    await quiet();
  }

  async #restart(person: TrialPerson): Promise<void> {
    this.log.push(`${person.name} starts anew`);
    this.#network.forget(person.name);
    await until(person.device.restart());
    person.beginAnew();
    void person.device.pass();
  }

  /** Names about which devices disagree: whoever names the card anew ends that, whichever they saw. */
  async #noteQuarrels(): Promise<readonly string[]> {
    const names = await Promise.all(this.#people.map(({ device }) => namesInQuarrel(device)));
    this.#ledger.end(names.flat(), 'quarrel');
    return names.flat();
  }

  /** Gives everybody a good network, and tells what is wrong once nothing waits any more. */
  async settle(): Promise<readonly string[]> {
    this.log.push('The network is well');
    await this.#network.bringStrays();
    for (const person of this.#people) {
      this.#network.switchOn(person.name);
      await this.#restart(person);
      await until(person.signIn());
    }
    let calm = 0;
    for (let round = 0; round < mostRounds && calm < calmRounds; round++) {
      const isTapped = round < taps;
      for (const { device } of this.#people)
        void (isTapped ? device.engine.syncNow() : device.pass());
      await quiet();
      while (this.#network.isBusy) {
        await this.#network.calm();
        await quiet();
        await this.#noteQuarrels();
      }
      await this.#wait(2000);
      const waiting = await Promise.all(this.#people.map(({ device }) => isWaiting(device)));
      calm = isTapped || waiting.includes(true) ? 0 : calm + 1;
    }
    return calm === calmRounds ? this.#faults() : ['Something waits for ever'];
  }

  /** Now and then somebody deletes all that there is, and no device has a word of it any more. */
  async mayDeleteAll(): Promise<readonly string[]> {
    if (!this.#chance.is(0.2)) return [];
    const { name, device } = this.#chance.oneOf(this.#people);
    this.log.push(`${name} deletes all`);
    const { words } = this.#ledger;
    this.#ledger.end(words, 'deleted');
    await until(deleteAll(device));
    const faults = await this.settle();
    for (const person of this.#people) person.forgetPromises();
    const left = await Promise.all(this.#people.map((person) => storedWords(person.device, words)));
    return [...faults, ...left.flat().map((word) => `${word} was deleted, and is still there`)];
  }

  /** What is lost, and where the devices have something else than the server. */
  async #faults(): Promise<readonly string[]> {
    const quarrels = await this.#noteQuarrels();
    const { scope } = this.#people[0]!.device.readings;
    const server = personLogs(this.#devices.backend).of(scope).records;
    const isOther = (other: string) => other !== scope && other !== guestScope;
    return this.#people.flatMap(({ name, device }) => [
      ...strayWords(device, isOther, this.#ledger.words),
      ...strayWords(device, (other) => !isOther(other), this.#guestbook.words),
      ...this.#ledger.kept
        .filter((written) => !isShown(device, written))
        .map(({ word }) => `${word} is lost on ${name}`),
      ...differencesOn(device, server, quarrels).map((told) => `${name}: ${told}`),
    ]);
  }
}
