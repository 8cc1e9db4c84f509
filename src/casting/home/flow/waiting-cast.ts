import { motionDuration } from '#ui/motion/reduced-motion.ts';
import type { HeadingWatch } from '../state/heading-watch.ts';
import type { HomeCore } from '../state/home-core.ts';
import type { HomePanel } from '../state/home-panel.ts';
import { isMethodPageOpen } from '../state/home-view.ts';

interface WaitingCastParts {
  readonly core: HomeCore;
  readonly panel: HomePanel;
  readonly heading: HeadingWatch;
}

const panelFallMs = 240;

/**
 * A cast that a button has asked for, until the plate has turned for it. What was put in when the
 * button was pressed stays as it is: the page closes, the compass is no longer heard.
 */
export class WaitingCast {
  readonly #parts: WaitingCastParts;
  #spinTimer: ReturnType<typeof setTimeout> | undefined;
  /** The cast was asked for on the method's page, which has closed for it. */
  #cameFromPage = false;

  constructor(parts: WaitingCastParts) {
    this.#parts = parts;
  }

  /** Lowers the panel, and once the plate is free lets it turn. */
  begin(): void {
    const { core, panel, heading } = this.#parts;
    core.screen.dismissKeyboard();
    heading.settle();
    this.#cameFromPage = isMethodPageOpen(core.now);
    core.change({ pendingCastMethod: core.method.key });
    panel.setPanelStage('small');
    clearTimeout(this.#spinTimer);
    this.#spinTimer = setTimeout(() => {
      if (core.isOpen) core.dial.spinForCast();
    }, motionDuration(panelFallMs));
  }

  /** Its turn has come; the cast goes on by itself. */
  end(): void {
    const { core } = this.#parts;
    clearTimeout(this.#spinTimer);
    if (core.now.pendingCastMethod === undefined) return;
    core.change({ pendingCastMethod: undefined });
    core.dial.fadePress();
  }

  /** Stops the plate, too; tells whether the method's page is to be there again. */
  takeBack(): boolean {
    this.#parts.core.dial.release();
    this.callOff();
    return this.#cameFromPage;
  }

  callOff(): void {
    if (this.#parts.core.now.pendingCastMethod === undefined) return;
    this.end();
    this.#parts.heading.updateHeadingWatch();
  }
}
