import { qzEvent } from '../../core/util/qzEvent';
import { qzResources } from '../../core/util/qzResources';

/** How far something is that takes a while, with a button that gives it up, as Escape does. */
export class WorkProgress {
  private readonly share = document.createElement('div');
  private readonly button = document.createElement('button');
  private readonly announcer = document.createElement('div');
  /** What had the keyboard before the button. */
  private formerFocus: HTMLElement | null = null;
  private readonly onKeyDown = (event: KeyboardEvent): void => {
    if (!this.isGivenUpBy(event)) return;
    qzEvent.consume(event);
    this.giveUp();
  };

  constructor(
    mask: Element,
    private readonly giveUp: () => void,
    private readonly isGivenUpBy: (event: KeyboardEvent) => boolean,
  ) {
    const { share, button, announcer } = this;
    share.className = 'geLoadmaskProgress';
    share.role = 'progressbar';
    share.ariaLabel = mask.textContent;
    button.className = 'geLoadmaskButton';
    button.textContent = qzResources.get('cancel');
    button.addEventListener('click', giveUp);
    button.addEventListener('focus', ({ relatedTarget }) => {
      this.formerFocus = relatedTarget as HTMLElement | null;
    });
    announcer.className = 'geAnnouncer';
    announcer.role = 'status';
    const news = qzResources.get('workKeys', [mask.textContent]);
    mask.append(share, button, announcer);
    // Screen readers only tell what changes on the page
    setTimeout(() => {
      announcer.textContent = news;
    }, 100);
    window.addEventListener('keydown', this.onKeyDown, true);
  }

  show(share: number): void {
    const percents = String(Math.floor(100 * share));
    // Who waits for others can't tell how far they are.
    this.share.textContent = share ? `${percents} %` : '\u00a0';
    this.share.ariaValueNow = percents;
  }

  remove(): void {
    window.removeEventListener('keydown', this.onKeyDown, true);
    if (document.activeElement === this.button) this.formerFocus?.focus({ preventScroll: true });
    for (const element of [this.share, this.button, this.announcer]) element.remove();
  }
}
