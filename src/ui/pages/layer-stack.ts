import type { ComponentType, ReactNode } from 'react';
import { ValueNotifier } from '#base/notifier.ts';
import { browserPageHistory } from '#platform/page-history.ts';
import { afterStart } from '#platform/spare-time.ts';
import type { Skin } from '../skin/skins.ts';
import { BackLevels } from './back-levels.ts';
import { type FocusPlace, placeOf } from './focus.ts';
import type { ScreenId } from './screen-id.ts';
import { noteMove } from './whereabouts.ts';

export interface FrameProps {
  readonly layer: Layer;
  readonly children: ReactNode;
}

export interface LayerOptions {
  readonly screen: ScreenId;
  readonly content: ReactNode;
  /** Draws what is around the content and moves it in and out. */
  readonly frame: ComponentType<FrameProps>;
  /** Hides what lies below once it has come in. */
  readonly opaque?: boolean;
  /** Stays within reach of a finger while it leaves. */
  readonly catchable?: boolean;
  /** For those who ask whether a page is open already. */
  readonly name?: string;
  /** Has nothing of the shell beside it, such as its rail. */
  readonly fillsScreen?: boolean | undefined;
  /** Which one it is tells what somebody cast, asked or was born with. */
  readonly isPersonal?: boolean | undefined;
  /** An open page that goes, with all that lies over it, once this one has come in. */
  readonly replaces?: Layer | undefined;
  /** Of a page that has a skin of its own, for what opens over it. */
  readonly skin?: Skin;
}

export type LayerPhase = 'coming' | 'settled' | 'leaving';

let backLevels: BackLevels | undefined;
/** One for the whole app, since a phone has one way back. */
export const appBackLevels = (): BackLevels => {
  backLevels ??= new BackLevels(browserPageHistory, afterStart);
  return backLevels;
};

/** A page or sheet that is open, and what becomes of it. */
export class Layer<Result = unknown> {
  readonly options: LayerOptions;
  readonly id: number;
  /** What the sheet was closed with; nothing when it was dismissed. */
  readonly result: Promise<Result | undefined>;
  /** Where the keyboard's focus was before. */
  readonly opener: FocusPlace;
  /** Says no to go on, after a question perhaps. */
  mayLeave: () => boolean = () => true;
  /** As its options say, or for as long as the page says so of what it shows. */
  isPersonal: boolean;
  readonly #stack: LayerStack;
  #phase: LayerPhase = 'coming';
  #isAnswered = false;
  /** What it came in place of, as long as that is still to be seen. */
  #replaced: readonly Layer[];
  #answer: (result: Result | undefined) => void = () => {};

  constructor(
    stack: LayerStack,
    id: number,
    options: LayerOptions,
    replaced: readonly Layer[] = [],
  ) {
    this.#stack = stack;
    this.id = id;
    this.options = options;
    this.isPersonal = options.isPersonal ?? false;
    this.#replaced = replaced;
    // What goes takes the focus along, so this one gives it back to whoever opened that.
    const before = replaced[0] ?? stack.layers.findLast(({ phase }) => phase === 'leaving');
    this.opener = before ? before.opener : placeOf(document.activeElement);
    this.result = new Promise((resolve) => {
      this.#answer = resolve;
    });
  }

  get phase(): LayerPhase {
    return this.#phase;
  }

  /** Neither closed nor on its way out. */
  get isOpen(): boolean {
    return this.#phase !== 'leaving' && !this.#isAnswered;
  }

  /** Whether a finger may still catch it on its way out. */
  get canReturn(): boolean {
    return this.#phase === 'leaving' && !this.#isAnswered && this.options.catchable === true;
  }

  /** Closes for good, with an answer for whoever opened it. */
  close(result?: Result): void {
    if (this.#isAnswered) return;
    this.#finish(result);
    this.#setPhase('leaving');
  }

  /** As `close`, unless the user has just turned away from the question. */
  answer(result?: Result): void {
    if (this.isOpen) this.close(result);
  }

  /** Closes, but stays in sight until the page that takes its place has come in. */
  makeRoom(): void {
    this.#finish(undefined);
  }

  #finish(result: Result | undefined): void {
    this.#isAnswered = true;
    appBackLevels().remove(this);
    this.#answer(result);
  }

  /** The user wants it gone. */
  dismiss(): void {
    if (this.#phase === 'leaving' || !this.leave({ alreadyMoved: false })) return;
    appBackLevels().remove(this);
  }

  leave({ alreadyMoved }: { readonly alreadyMoved: boolean }): boolean {
    if (!this.mayLeave()) return false;
    if (alreadyMoved) this.gone({ still: true });
    else this.#setPhase('leaving');
    return true;
  }

  /** The frame says that it has come in. */
  settle(): void {
    if (this.#phase === 'coming') this.#setPhase('settled');
  }

  /** Caught on its way out. */
  comeBack(): void {
    if (!this.canReturn) return;
    appBackLevels().open(this);
    this.#setPhase('settled');
  }

  /** The frame says that nothing of it is left to see. */
  gone({ still = false } = {}): void {
    this.#dropReplaced();
    this.#stack.drop(this, still);
    if (!this.#isAnswered) this.#answer(undefined);
    this.#isAnswered = true;
  }

  #dropReplaced(): void {
    for (const layer of this.#replaced) layer.gone();
    this.#replaced = [];
  }

  #setPhase(phase: LayerPhase): void {
    if (phase === this.#phase) return;
    this.#phase = phase;
    if (phase === 'settled') this.#dropReplaced();
    else for (const layer of this.#replaced) layer.#setPhase(phase);
    this.#stack.redraw();
  }
}

interface StackState {
  readonly layers: readonly Layer[];
  /** The phone has moved the picture itself: ours must not move once more. */
  readonly still: boolean;
}

let count = 0;

/** Pages and sheets over one another, the topmost last. */
export class LayerStack {
  readonly state = new ValueNotifier<StackState>({ layers: [], still: false });

  get layers(): readonly Layer[] {
    return this.state.value.layers;
  }

  open<Result>(given: LayerOptions): Layer<Result> {
    const options = { ...given, isPersonal: given.isPersonal || this.#isPersonal };
    if (options.opaque) noteMove();
    const { replaces } = options;
    const replaced = replaces && this.layers.includes(replaces) ? this.#from(replaces) : [];
    for (const layer of replaced) layer.makeRoom();
    count += 1;
    const layer = new Layer<Result>(this, count, options, replaced);
    this.state.value = { layers: [...this.layers, layer as Layer], still: false };
    appBackLevels().open(layer);
    return layer;
  }

  /** What is opened from a personal page is personal, too: it lies over it, or takes its place. */
  get #isPersonal(): boolean {
    return this.layers.some((layer) => layer.isPersonal && layer.isOpen);
  }

  /** The topmost open page of that name. */
  find(name: string): Layer | undefined {
    return this.layers.findLast((layer) => layer.options.name === name && layer.isOpen);
  }

  /** Closes all that lies over an open page. */
  backTo(page: Layer): void {
    this.#close(this.#from(page).slice(1));
  }

  /** Back to the first page, as when another tab is chosen. */
  closeAll(): void {
    this.#close(this.layers);
  }

  #from(page: Layer): readonly Layer[] {
    return this.layers.slice(this.layers.indexOf(page));
  }

  /** Only the topmost is seen to go. */
  #close(layers: readonly Layer[]): void {
    const top = layers.findLast(({ phase }) => phase !== 'leaving');
    for (const layer of layers) {
      layer.close();
      if (layer !== top) layer.gone();
    }
  }

  drop(layer: object, still: boolean): void {
    const layers = this.layers.filter((known) => known !== layer);
    if (layers.length < this.layers.length) this.state.value = { layers, still };
  }

  redraw(): void {
    this.state.value = { ...this.state.value };
  }
}

/** What lies over the whole app. */
export const appLayers = new LayerStack();
