import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { Editor } from '../../editor/ui/Editor';
import type { EditorUi } from '../../editor/ui/EditorUi';
import { explainError } from '../../editor/ui/explainError';
import { loadShapes } from '../shapeLibrary';

interface Draft {
  data: string;
  modified: number;
  title?: string;
  /** The number of the page that tells most about the draft. */
  changedPage?: number;
}

interface DraftDialogOptions<T extends Draft> {
  title: string;
  drafts: T[];
  open(draft: T): void;
  discard(draft: T, success: () => void): void;
  /** Goes on without a draft. */
  ignore?(): void;
}

/** Free space around the preview. */
const PADDING = 10;

/** Shows unsaved states that were left behind, to open one or to discard them. */
export class DraftDialog<T extends Draft> {
  container = document.createElement('div');
  private readonly preview = document.createElement('div');
  private readonly list = document.createElement('ul');
  private readonly pageSelect = document.createElement('select');
  private pages: Element[] = [];
  private selected: T;

  constructor(
    private readonly ui: EditorUi,
    private readonly options: DraftDialogOptions<T>,
  ) {
    // The newest is what most go on with.
    options.drafts.sort((a, b) => b.modified - a.modified);
    this.selected = options.drafts[0];
    this.container.className = 'geDraftDialog';
    const title = document.createElement('h2');
    title.textContent = options.title;
    this.list.className = 'geDraftList';
    this.preview.className = 'geDraftPreview';
    const buttons = document.createElement('div');
    buttons.className = 'geDialogButtons';
    buttons.append(
      this.createButton('discard', () => this.askAndDiscard()),
      ...(options.ignore ? [this.createButton('ignore', () => options.ignore!())] : []),
      this.createButton('restoreDraft', () => options.open(this.selected), 'gePrimaryBtn'),
    );
    this.pageSelect.addEventListener('change', () => this.showPage());
    this.container.append(title, this.list, this.preview, this.pageSelect, buttons);
  }

  init(): void {
    this.showList();
    this.container.querySelector<HTMLElement>('.gePrimaryBtn')?.focus();
    // At the start of the program, the picture lacks the shapes that come later
    loadShapes().then(
      () => this.showPage(),
      () => {},
    );
  }

  private createButton(key: string, action: () => void, className = ''): HTMLButtonElement {
    const button = document.createElement('button');
    button.className = `geBtn ${className}`;
    button.textContent = qzResources.get(key);
    button.addEventListener('click', action);
    return button;
  }

  private showList(): void {
    const { drafts } = this.options;
    this.list.replaceChildren(
      ...drafts.map(draft => {
        const item = document.createElement('li');
        const button = document.createElement('button');
        const time = new Date(draft.modified).toLocaleString(qzLanguage);
        button.textContent = draft.title ? `${draft.title}, ${time}` : time;
        button.ariaPressed = String(draft === this.selected);
        button.addEventListener('click', () => {
          this.selected = draft;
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
    this.pages = root.localName === 'qzfile' ? [...root.querySelectorAll(':scope > diagram')] : [root];
    this.pageSelect.replaceChildren(
      ...this.pages.map((page, index) => {
        const name = page.getAttribute('name') || qzResources.get('pageWithNumber', [String(index + 1)]);
        return new Option(name, String(index));
      }),
    );
    this.pageSelect.selectedIndex = this.selected.changedPage ?? 0;
    this.pageSelect.hidden = this.pages.length < 2;
    this.showPage();
  }

  private showPage(): void {
    this.preview.replaceChildren();
    try {
      const page = this.pages[this.pageSelect.selectedIndex];
      const model = page.localName === 'diagram' ? Editor.parseDiagramNode(page) : page;
      if (!model) return;
      const background = model.getAttribute('background');
      this.preview.style.background = background && background !== 'none' ? background : '';
      const { clientWidth, clientHeight } = this.preview;
      const picture = this.ui.createPreview(model, clientWidth - 2 * PADDING, clientHeight - 2 * PADDING);
      if (picture) this.preview.append(picture);
    } catch (error) {
      this.preview.textContent = explainError(error);
    }
  }

  /** The button stands beside those that keep the work. */
  private askAndDiscard(): void {
    const question = qzResources.get('deleteDraft');
    this.ui.confirm(question, () => this.discard(), null, qzResources.get('discard'));
  }

  private discard(): void {
    const { drafts, discard } = this.options;
    discard(this.selected, () => {
      drafts.splice(drafts.indexOf(this.selected), 1);
      if (!drafts.length) {
        this.ui.hideDialog(true);
        return;
      }
      this.selected = drafts[0];
      this.showList();
    });
  }
}
