import { type Listener, Notifier } from './notifier.ts';

/** Tells its owner when nobody listens any more, so that it can stop what feeds it. */
export class IdleNotifier extends Notifier {
  readonly #onIdle: () => void;
  #listeners = 0;
  #isDisposed = false;

  constructor(onIdle: () => void) {
    super();
    this.#onIdle = onIdle;
  }

  override listen(listener: Listener): () => void {
    const stop = super.listen(listener);
    let isListening = true;
    this.#listeners += 1;
    return () => {
      if (!isListening) return;
      isListening = false;
      stop();
      this.#listeners -= 1;
      if (this.#listeners === 0 && !this.#isDisposed) this.#onIdle();
    };
  }

  dispose(): void {
    this.#isDisposed = true;
    this.clear();
  }
}
