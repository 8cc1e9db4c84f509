import type { CDPSession, Page } from 'playwright';
import { TrialChance } from '#store/sync/trial/trial-chance.fixture.ts';

/** A control that a finger would reach, and where. */
interface Touchable {
  readonly name: string;
  readonly x: number;
  readonly y: number;
}

/** Two rows of one list are much the same to somebody who looks for what is new. */
const kindOf = ({ name }: Touchable): string => name.replace(/\d+/g, '');

interface Sight {
  readonly touchables: readonly Touchable[];
  readonly isMoving: boolean;
}

/** It deletes nothing for good, hands out no file and asks for none. */
const leftAlone = [
  ...['backup-', 'account-', 'birth-share-save', 'wallpaper-save', 'share-go'].map(
    (name) => `[data-testid^="${name}"]`,
  ),
  '[type=file]',
].join();

/** From each of them much can be reached. */
const addresses = [
  '/',
  '/study',
  '/atlas/hexagram/11',
  '/day/2026-03-20',
  '/birth',
  '/classic/zhouyi',
];

/** Windows of other sites and pickers of files would wait for somebody. */
const stayHere = `
  window.open = () => null;
  navigator.share = undefined;
  HTMLInputElement.prototype.showPicker = () => {};`;

const stepsAnAddress = 16;
const longestRestMs = 4000;

/** Runs in the page: whatever would answer a finger now, in the order of the page. */
function look(leftOut: string): Sight {
  const controls = 'button, a[href], input, textarea, [role=slider], [role=checkbox], [role=tab]';
  const touchables = [...document.querySelectorAll<HTMLElement>(controls)].flatMap((element) => {
    if (element.matches(leftOut) || element.matches(':disabled, [aria-disabled=true]')) return [];
    const { left, right, top, bottom } = element.getBoundingClientRect();
    const x = Math.round((Math.max(0, left) + Math.min(innerWidth, right)) / 2);
    const y = Math.round((Math.max(0, top) + Math.min(innerHeight, bottom)) / 2);
    if (!element.contains(document.elementFromPoint(x, y))) return [];
    const { testid } = element.dataset;
    const words = element.ariaLabel ?? element.textContent;
    return [{ name: testid ?? words.trim().replace(/\s+/g, ' ').slice(0, 40), x, y }];
  });
  const isMoving = document
    .getAnimations()
    .some(
      ({ effect, playState }) =>
        playState === 'running' && Number.isFinite(effect?.getComputedTiming().endTime),
    );
  return { touchables, isMoving };
}

/** Somebody who taps whatever there is, and rather what is new to them; a seed leads the same way each time. */
export class Wanderer {
  readonly #page: Page;
  readonly #seed: string;
  readonly #met = new Map<string, number>();
  readonly #awaited = new Set<unknown>();
  #fingers: CDPSession | undefined;

  readonly steps: string[] = [];
  readonly faults: string[] = [];

  constructor(page: Page, seed: string) {
    this.#page = page;
    this.#seed = seed;
    page.on('pageerror', (error) => this.faults.push(String(error.stack)));
    page.on('console', (line) => {
      const isOfNetwork = line.text().startsWith('Failed to load resource');
      if (line.type() === 'error' && !isOfNetwork) this.faults.push(line.text());
    });
    page.on('request', (request) => this.#awaited.add(request));
    page.on('requestfinished', (request) => this.#awaited.delete(request));
    page.on('requestfailed', (request) => this.#awaited.delete(request));
  }

  /** Goes on until something breaks or it is enough. */
  async wander(isEnough: (step: number) => boolean): Promise<void> {
    await this.#page.addInitScript(stayHere);
    this.#fingers = await this.#page.context().newCDPSession(this.#page);
    for (let step = 0; this.faults.length === 0 && !isEnough(step); step += 1)
      await this.#step(new TrialChance(this.#seed, step), step);
  }

  async #step(chance: TrialChance, step: number): Promise<void> {
    const hasLeftApp = this.#page.url() === 'about:blank';
    if (step % stepsAnAddress === 0 || hasLeftApp) {
      const address = chance.oneOf(addresses);
      this.steps.push(address);
      // A Back that is still on its way calls the first off.
      await this.#page.goto(address).catch(() => this.#page.goto(address));
    }
    const touchables = await this.#rest();
    const act = this.#isTiredOf(touchables)
      ? 'back'
      : chance.weighted({ tap: 16, scroll: 3, back: 1 });
    if (act === 'tap' && touchables.length > 0) await this.#tap(this.#choose(step, touchables));
    else if (act === 'back') await this.#back();
    else await this.#scroll(chance.oneOf([-500, 500, 500]));
  }

  /** The page once all has come that was asked for. */
  async #rest(): Promise<readonly Touchable[]> {
    let before = '';
    let quietLooks = 0;
    for (const untilMs = Date.now() + longestRestMs; ; await this.#page.waitForTimeout(60)) {
      const { touchables, isMoving } = await this.#look();
      const now = JSON.stringify(touchables);
      const isQuiet = now === before && !isMoving && this.#awaited.size === 0 && now !== '[]';
      quietLooks = isQuiet ? quietLooks + 1 : 0;
      if (quietLooks === 3 || Date.now() > untilMs) return touchables;
      before = now;
    }
  }

  /** Between two documents there is nothing to see. */
  #look(): Promise<Sight> {
    return this.#page.evaluate(look, leftAlone).catch(() => ({ touchables: [], isMoving: true }));
  }

  #timesMet(one: Touchable): number {
    return this.#met.get(kindOf(one)) ?? 0;
  }

  /** Where there is nothing new, one leaves. */
  #isTiredOf(touchables: readonly Touchable[]): boolean {
    return touchables.every((one) => this.#timesMet(one) > 1);
  }

  /** Chance speaks for each by its name: one that comes a moment later changes no other's turn. */
  #choose(step: number, touchables: readonly Touchable[]): Touchable {
    const turnOf = (one: Touchable) =>
      new TrialChance(`${this.#seed} ${one.name}`, step).upTo(1000) - 1000 * this.#timesMet(one);
    return touchables.reduce((first, next) => (turnOf(next) > turnOf(first) ? next : first));
  }

  async #tap(one: Touchable): Promise<void> {
    this.steps.push(one.name);
    this.#met.set(kindOf(one), this.#timesMet(one) + 1);
    await this.#page.touchscreen.tap(one.x, one.y);
    // Whatever has the focus hears it: a field, or nobody.
    await this.#page.keyboard.type('12');
  }

  async #back(): Promise<void> {
    this.steps.push('Back');
    await this.#page.goBack();
  }

  async #scroll(pixels: number): Promise<void> {
    this.steps.push(`scroll ${pixels}`);
    const { width, height } = this.#page.viewportSize()!;
    await this.#fingers!.send('Input.synthesizeScrollGesture', {
      x: width / 2,
      y: height / 2,
      yDistance: -pixels,
      speed: 3000,
      gestureSourceType: 'touch',
    });
  }
}
