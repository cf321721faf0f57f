import { qzEvent } from '../../core/util/qzEvent';
import { qzResources } from '../../core/util/qzResources';

/** How far something is that takes a while, with a button that gives it up, as Escape does. */
export class WorkProgress {
  private readonly share = document.createElement('div');
  private readonly button = document.createElement('button');
  private readonly onKeyDown = (event: KeyboardEvent): void => {
    if (event.key !== 'Escape') return;
    qzEvent.consume(event);
    this.giveUp();
  };

  constructor(
    mask: Element,
    private readonly giveUp: () => void,
  ) {
    const { share, button } = this;
    share.className = 'geLoadmaskProgress';
    share.role = 'progressbar';
    share.ariaLabel = mask.textContent;
    button.className = 'geLoadmaskButton';
    button.textContent = qzResources.get('cancel');
    button.addEventListener('click', giveUp);
    mask.append(share, button);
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
    this.share.remove();
    this.button.remove();
  }
}
