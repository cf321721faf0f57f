/*
 * Lists drafts by time, previews the selected one page by page, and passes the index of the
 * selected one to the callbacks for opening and discarding. `showList` leads to `showDraft`, which
 * splits the draft into pages, and that to `showPage`, which draws one of them. `selected` holds
 * the choice that all of this starts from. `init` begins the chain and needs the container in the
 * page, as the preview is measured and is drawn only while connected.
 */
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { Editor } from '../../editor/ui/Editor';
import type { EditorUi } from '../../editor/ui/EditorUi';
import { explainError } from '../../editor/ui/explainError';
import { painted } from '../../editor/ui/LongWork';

interface Draft {
  data: string;
  /**
   * In milliseconds, like `Date.now()`; the order of the list comes from it.
   */
  modified: number;
  title?: string;
  /** The number of the page that tells most about the draft. */
  changedPage?: number;
}

interface DraftDialogOptions<T extends Draft> {
  title: string;
  drafts: T[];
  open(draft: T): void;
  /**
   * Has to call `success` once the draft is gone, as the list drops it only then.
   */
  discard(draft: T, success: () => void): void;
  /** Goes on without a draft. */
  ignore?(): void;
}

/** Free space around the preview. */
const PADDING = 10;

/** Shows unsaved states that were left behind, to open one or to discard them. */
export class DraftDialog {
  container = document.createElement('div');
  private readonly preview = document.createElement('div');
  private readonly list = document.createElement('ul');
  private readonly pageSelect = document.createElement('select');
  private readonly drafts: Draft[];
  private pages: Element[] = [];
  private selected: Draft;
  /** Another object for each page that is shown. */
  private shownPage = {};

  /** The constructor takes the same in a row, as plug-ins call it. */
  static create<T extends Draft>(ui: EditorUi, options: DraftDialogOptions<T>): DraftDialog {
    const { title, drafts, open, discard, ignore } = options;
    // The dialog sorts and shortens this same array in place, so its indices fit here too. A copy
    // on either side would open or discard the wrong draft.
    const edit = (index: number): void => open(drafts[index]);
    const remove = (index: number, success: () => void): void => discard(drafts[index], success);
    return new DraftDialog(ui, title, null, edit, remove, null, null, ignore, drafts);
  }

  /** The list gets the newest draft first, from which the indices count. Without a list, `xml` is the only draft. */
  constructor(
    private readonly ui: EditorUi,
    title: string,
    xml: string | null,
    edit: (index: number) => void,
    private readonly discard: (index: number, success: () => void) => void,
    editLabel?: string | null,
    private readonly discardLabel?: string | null,
    ignore?: (() => void) | null,
    drafts?: Draft[] | null,
  ) {
    this.drafts = drafts ?? [{ data: xml ?? '', modified: Date.now() }];
    // The newest is what most go on with.
    this.drafts.sort((a, b) => b.modified - a.modified);
    // The list must hold at least one draft, as `showDraft` reads the data of the selected one
    // without a check.
    this.selected = this.drafts[0];
    this.container.className = 'geDraftDialog';
    const heading = document.createElement('h2');
    heading.textContent = title;
    this.list.className = 'geDraftList';
    this.preview.className = 'geDraftPreview';
    const buttons = document.createElement('div');
    buttons.className = 'geDialogButtons';
    const restore = editLabel ?? qzResources.get('restoreDraft');
    buttons.append(
      this.createButton(this.discardLabel ?? qzResources.get('discard'), () => this.askAndDiscard()),
      ...(ignore ? [this.createButton(qzResources.get('ignore'), ignore)] : []),
      this.createButton(restore, () => edit(this.drafts.indexOf(this.selected)), 'gePrimaryBtn'),
    );
    this.pageSelect.addEventListener('change', () => this.showPage());
    this.container.append(heading, this.list, this.preview, this.pageSelect, buttons);
  }

  init(): void {
    this.showList();
    this.container.querySelector<HTMLElement>('.gePrimaryBtn')?.focus();
  }

  private createButton(label: string, action: () => void, className = ''): HTMLButtonElement {
    const button = document.createElement('button');
    button.className = `geBtn ${className}`;
    button.textContent = label;
    button.addEventListener('click', action);
    return button;
  }

  private showList(): void {
    this.list.replaceChildren(
      ...this.drafts.map(draft => {
        const item = document.createElement('li');
        const button = document.createElement('button');
        const time = new Date(draft.modified).toLocaleString(qzLanguage);
        // Long names are cut off, and only the time tells drafts of one file apart.
        button.textContent = draft.title ? `${time}, ${draft.title}` : time;
        button.title = draft.title ?? '';
        button.ariaPressed = String(draft === this.selected);
        button.addEventListener('click', () => {
          this.selected = draft;
          // Builds the list anew to move the pressed state, and shows the draft along with it.
          this.showList();
        });
        item.append(button);
        return item;
      }),
    );
    this.showDraft();
  }

  private showDraft(): void {
    const file = qzUtils.parseXml(this.selected.data).documentElement;
    const root = Editor.extractGraphModel(file, true) ?? file;
    // A file gives the diagrams directly below its root, one for each page. Anything else counts
    // as a single page.
    this.pages = root.localName === 'qzfile' ? [...root.querySelectorAll(':scope > diagram')] : [root];
    this.pageSelect.replaceChildren(
      ...this.pages.map((page, index) => {
        const name = page.getAttribute('name') || qzResources.get('pageWithNumber', [String(index + 1)]);
        return new Option(name, String(index));
      }),
    );
    // Counts from 0, and a draft that names no page shows the first. Setting the index from code
    // fires no `change` event, hence the call of `showPage` below.
    this.pageSelect.selectedIndex = this.selected.changedPage ?? 0;
    this.pageSelect.hidden = this.pages.length < 2;
    this.showPage();
  }

  /** Who knows the draft needn't wait for the picture of a large page. */
  private async showPage(): Promise<void> {
    const page = this.pages[this.pageSelect.selectedIndex];
    // Marks this call as the latest. When page 3 is chosen while page 2 still waits, the call for
    // page 2 finds another object here and draws nothing.
    this.shownPage = {};
    const { shownPage } = this;
    const isWanted = (): boolean => this.shownPage === shownPage && this.container.isConnected;
    this.preview.replaceChildren();
    this.preview.style.background = '';
    try {
      // Lets the browser show the list and the emptied preview before the drawing, which may take
      // long, holds it up.
      await painted();
      if (isWanted()) this.drawPage(page);
    } catch (error) {
      // An error of a page that is no longer wanted is dropped, so that it can't cover the current
      // one.
      if (isWanted()) this.preview.textContent = explainError(error);
    }
  }

  private drawPage(page: Element): void {
    // A page of a file has to be parsed into its model first; a single page is the model already.
    const model = page.localName === 'diagram' ? Editor.parseDiagramNode(page) : page;
    if (!model) return;
    const background = model.getAttribute('background');
    if (background && background !== 'none') this.preview.style.background = background;
    // The padding counts on both sides: a preview 300 wide leaves 280 for the picture.
    const [width, height] = [this.preview.clientWidth, this.preview.clientHeight].map(length => length - 2 * PADDING);
    const picture = this.ui.createPreview(model, width, height);
    this.preview.replaceChildren(...(picture ? [picture] : []));
  }

  /** The button stands beside those that keep the work. */
  private askAndDiscard(): void {
    const { drafts } = this;
    const index = drafts.indexOf(this.selected);
    // Runs when the owner reports success, so a draft whose removal fails stays in the list. Once
    // the last one is gone, the dialog closes; otherwise the newest of the rest is selected.
    const remove = (): void => {
      drafts.splice(index, 1);
      if (!drafts.length) {
        this.ui.hideDialog(true, false, this.container);
        return;
      }
      this.selected = drafts[0];
      this.showList();
    };
    const label = this.discardLabel ?? qzResources.get('discard');
    this.ui.ask(qzResources.get('deleteDraft'), {
      // The owner gets the index while the draft is still in the array, so it can look it up
      // there.
      ok: () => this.discard(index, remove),
      okLabel: label,
      isRisky: true,
    });
  }
}
