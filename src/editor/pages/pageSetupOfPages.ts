import { wrap } from '../../core/compose';
import { Graph } from '../graph';
import { ChangePageSetup } from '../ui/ChangePageSetup';
import type { DiagramPage, ViewState } from './DiagramPage';

declare module '../ui/ChangePageSetup' {
  interface ChangePageSetup {
    /** The page that the change belongs to: the one on view when it was first made. */
    page?: DiagramPage | null;
    mathEnabled?: boolean | null;
    shadowVisible?: boolean | null;
  }
}

/** Exchanges an option of a stored page for the value that the change holds. */
function exchange(viewState: ViewState, name: string, next: unknown): any {
  const present = viewState[name] ?? null;
  viewState[name] = next;
  return present;
}

/** A link to another page is drawn when the page is shown. */
const toStoredImage = (image: any): any => (image && Graph.isPageLink(image.src) ? { originalSrc: image.src } : image);

/** The flags hold the state that the next execution applies. */
const flags = ['mathEnabled', 'shadowVisible', 'foldingEnabled'] as const;

/** Undoes or redoes a change while another page is on view. Nothing on the screen may change then. */
function executeOnStoredPage(change: ChangePageSetup, page: DiagramPage): void {
  const { viewState } = page;
  if (!viewState) return;
  if (!change.ignoreColor) {
    change.color = change.previousColor;
    change.previousColor = exchange(viewState, 'background', change.color);
  }
  if (!change.ignoreImage) {
    change.image = change.previousImage;
    change.previousImage = exchange(viewState, 'backgroundImage', toStoredImage(change.image));
  }
  if (change.previousFormat) {
    change.format = change.previousFormat;
    change.previousFormat = exchange(viewState, 'pageFormat', change.format);
  }
  if (change.previousPageScale != null) {
    change.pageScale = change.previousPageScale;
    change.previousPageScale = exchange(viewState, 'pageScale', change.pageScale);
  }
  for (const flag of flags) {
    const value = change[flag];
    if (value != null && value !== !!viewState[flag]) change[flag] = exchange(viewState, flag, value) ?? !value;
  }
  page.needsUpdate = true;
}

wrap(
  ChangePageSetup.prototype,
  'execute',
  previous =>
    function () {
      const { ui } = this;
      this.page ??= ui.currentPage;
      if (this.page && this.page !== ui.currentPage) {
        executeOnStoredPage(this, this.page);
        return;
      }
      previous.call(this);
      if (this.mathEnabled != null && this.mathEnabled !== ui.isMathEnabled()) {
        ui.setMathEnabled(this.mathEnabled);
        this.mathEnabled = !this.mathEnabled;
      }
      const { graph } = ui.editor;
      if (this.shadowVisible != null && this.shadowVisible !== graph.shadowVisible) {
        graph.setShadowVisible(this.shadowVisible);
        this.shadowVisible = !this.shadowVisible;
      }
    },
);
