import { qzResources } from '../../core/util/qzResources';
import { setAwaited } from '../../core/util/whenHandsRest';
import { ERROR_TIMEOUT } from './errorCodes';
import { takesText } from './KeyWatch';
import { WorkProgress } from './WorkProgress';

interface TimeoutError {
  code: string;
  message: string;
  retry: (() => void) | null;
}

/** What follows so soon shows at once: it is the next part of the same work, in milliseconds. */
const GAP = 100;

type TimeoutHandler = (error: unknown) => void;
type Continuation = () => void;

/**
 * Tells that something takes a while. It doubles as a guard: while it shows, `spin` gives false, and an operation that
 * needs it does not start.
 */
export class Spinner {
  container = document.createElement('div');
  active = false;
  /** The element of the message on show. */
  status: HTMLElement | null = null;
  /** What had the keyboard when the work began. */
  private origin: Element | null = null;
  private timer: number | undefined;
  private endOfLast = Number.NEGATIVE_INFINITY;
  private progress: WorkProgress | null = null;
  private retry: Continuation | null = null;

  constructor(private readonly timeout: number) {
    this.container.className = 'geLoadmask';
    const ring = document.createElement('div');
    ring.className = 'geLoadmaskSpinner';
    this.container.append(ring);
  }

  spin(parent: Node, message?: string | null, onTimeout?: TimeoutHandler | null, timeout = this.timeout): boolean {
    if (this.active) return false;
    const start = Date.now();
    if (onTimeout) {
      this.timer = window.setTimeout(() => {
        this.stop();
        onTimeout({
          code: ERROR_TIMEOUT,
          message: qzResources.get('timeout'),
          retry: this.retry,
        } satisfies TimeoutError);
      }, timeout);
    }
    this.container.classList.toggle('geLoadmaskAgain', performance.now() - this.endOfLast < GAP);
    parent.appendChild(this.container);
    this.origin = document.activeElement;
    this.active = true;
    setAwaited(this, true);
    if (message) this.showMessage(message);

    const spinAgain = (left: number): boolean => this.spin(parent, message, onTimeout, left);
    this.pause = () => {
      const wasActive = this.active;
      const left = Math.max(0, timeout - (Date.now() - start));
      this.stop();
      if (!wasActive) return continuation => continuation?.();
      return continuation => {
        const run = (): void => {
          try {
            continuation?.();
          } catch (error) {
            onTimeout?.(error);
          }
        };
        spinAgain(left);
        run();
        if (continuation) {
          this.retry = () => {
            spinAgain(timeout);
            run();
          };
        }
      };
    };
    return true;
  }

  /** Hides the mask while the user is asked something; the returned function shows it again. */
  pause: () => (continuation?: Continuation) => void = () => continuation => continuation?.();

  stop(): void {
    // First, since it gives the keyboard back
    this.progress?.remove();
    this.progress = null;
    this.container.remove();
    if (this.active) this.endOfLast = performance.now();
    window.clearTimeout(this.timer);
    this.origin = null;
    this.active = false;
    setAwaited(this, false);
    this.status?.remove();
    this.status = null;
  }

  /** Tells how much is done, from 0 to 1, and offers to give the rest up. */
  showProgress(share: number, giveUp: () => void): void {
    if (!this.active) return;
    this.progress ??= new WorkProgress(this.container, giveUp, event => this.isGivenUpBy(event));
    this.progress.show(share);
  }

  /** True for Escape, unless it is for a text, a dialog or a menu to which the user has gone meanwhile. */
  isGivenUpBy({ key, target }: KeyboardEvent): boolean {
    if (key !== 'Escape' || document.querySelector('.qzPopupMenu')) return false;
    const dialog = target instanceof Element ? target.closest('.geDialog') : null;
    const isInOtherDialog = dialog !== null && !dialog.contains(this.origin);
    return target === this.origin || !(takesText(target) || isInOtherDialog);
  }

  private showMessage(message: string): void {
    this.status = document.createElement('div');
    this.status.className = 'geLoadmaskTitle';
    this.status.textContent = /(\.\.\.|…|!)$/.test(message) ? message : `${message}...`;
    this.container.append(this.status);
  }
}
