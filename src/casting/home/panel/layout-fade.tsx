import { Component, createRef, type ReactNode } from 'react';
import { easeOut } from '#ui/motion/curves.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import styles from './layout-fade.module.css';

interface LayoutFadeProps {
  /** Another value is another layout. */
  readonly identity: string;
  readonly children: ReactNode;
}

const fadeMs = 240;

/** What a copy doesn't take over by itself: pictures, written text, and how far one has scrolled. */
function copyState(from: Element, to: Element): void {
  if (from instanceof HTMLCanvasElement && from.width * from.height > 0)
    (to as HTMLCanvasElement).getContext('2d')?.drawImage(from, 0, 0);
  if (from instanceof HTMLTextAreaElement) (to as HTMLTextAreaElement).value = from.value;
  if (from.scrollTop > 0) to.scrollTop = from.scrollTop;
}

/** A still picture of an element. A page can't photograph itself, but it can be copied. */
function stillCopyOf(element: HTMLElement): HTMLElement {
  const copy = element.cloneNode(true) as HTMLElement;
  const { offsetWidth, offsetHeight } = element;
  Object.assign(copy.style, { inlineSize: `${offsetWidth}px`, blockSize: `${offsetHeight}px` });
  copy.classList.add(styles.copy!);
  copy.inert = true;
  copy.setAttribute('aria-hidden', 'true');
  for (const part of copy.querySelectorAll('[id], [data-testid]')) {
    part.removeAttribute('id');
    part.removeAttribute('data-testid');
  }
  return copy;
}

/**
 * When the window is turned or folded, the old layout fades away over the new one. Only a class is
 * told of a change while the old page still stands.
 */
export class LayoutFade extends Component<LayoutFadeProps> {
  readonly #content = createRef<HTMLDivElement>();
  #copy: HTMLElement | undefined;

  override getSnapshotBeforeUpdate(before: LayoutFadeProps): HTMLElement | null {
    const isOther = before.identity !== this.props.identity;
    if (!isOther || this.#copy || prefersReducedMotion()) return null;
    const content = this.#content.current!;
    const copy = stillCopyOf(content);
    content.after(copy);
    const originals = content.querySelectorAll('*');
    copy.querySelectorAll('*').forEach((part, place) => {
      copyState(originals[place]!, part);
    });
    return copy;
  }

  override componentDidUpdate(_: LayoutFadeProps, __: unknown, copy: HTMLElement | null): void {
    if (!copy) return;
    this.#copy = copy;
    const timing = { duration: fadeMs, easing: easeOut.css };
    this.#content.current!.animate([{ opacity: 0 }, { opacity: 1 }], timing);
    const fade = copy.animate([{ opacity: 1 }, { opacity: 0 }], { ...timing, fill: 'forwards' });
    fade.onfinish = () => this.#drop();
  }

  override componentWillUnmount(): void {
    this.#drop();
  }

  #drop(): void {
    this.#copy?.remove();
    this.#copy = undefined;
  }

  override render() {
    return (
      <div ref={this.#content} className={styles.content}>
        {this.props.children}
      </div>
    );
  }
}
