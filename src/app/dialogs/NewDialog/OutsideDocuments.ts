import { qzResources } from '../../../core/util/qzResources';
import { createDialogButton } from '../../../editor/ui/dialogParts';
import type { TemplateEntry } from './templateIndex';

type Done = (
  list: TemplateEntry[] | null,
  errorMessage?: string | null,
  categorised?: Record<string, TemplateEntry[]> | null,
) => void;

/** Documents that are kept outside of the program. */
export interface OutsideSources {
  recentDocsCallback?: (done: Done) => void;
  searchDocsCallback?: (text: string, done: Done) => void;
}

/** How the dialog shows them in place of the templates. */
interface Stage {
  showTemplates(): void;
  start(): void;
  finish(entries: TemplateEntry[], message: string | null): void;
}

/** The bar above the grid that leads to the documents of an outside source. */
export class OutsideDocuments {
  readonly bar = document.createElement('div');
  /** The grid shows documents instead of templates. */
  isShown = false;
  private readonly tabs = new Map<'templates' | 'recent', HTMLButtonElement>();
  private readonly searchInput = document.createElement('input');
  /** Only the latest answer counts. */
  private requests = 0;

  constructor(
    private readonly sources: OutsideSources,
    private readonly stage: Stage,
  ) {
    this.bar.className = 'geTemplateTabs';
    this.addTab('templates', () => {
      this.isShown = false;
      this.requests++;
      this.mark('templates');
      stage.showTemplates();
    });
    if (sources.recentDocsCallback) this.addTab('recent', () => this.getExtTemplates(false));
    this.mark('templates');
    if (!sources.searchDocsCallback) return;
    const { searchInput } = this;
    searchInput.type = 'text';
    searchInput.placeholder = searchInput.ariaLabel = qzResources.get('findDocument');
    searchInput.addEventListener('keydown', event => {
      if (event.key !== 'Enter') return;
      event.preventDefault();
      this.getExtTemplates(true);
    });
    this.bar.append(searchInput);
  }

  private addTab(name: 'templates' | 'recent', show: () => void): void {
    const tab = createDialogButton(qzResources.get(`${name}Tab`), show);
    this.tabs.set(name, tab);
    this.bar.append(tab);
  }

  private mark(name: string | null): void {
    for (const [key, tab] of this.tabs) tab.ariaPressed = String(key === name);
  }

  /** Asks the source for its recent documents, or for those that the typed text finds. */
  getExtTemplates(isSearch: boolean): void {
    const request = ++this.requests;
    this.isShown = true;
    this.mark(isSearch ? null : 'recent');
    this.stage.start();
    const done: Done = (list, errorMessage, categorised) => {
      if (request !== this.requests) return;
      const entries = [...(list ?? []), ...Object.values(categorised ?? {}).flat()];
      const message = errorMessage ?? (entries.length ? null : qzResources.get('noDiagrams'));
      this.stage.finish(errorMessage ? [] : entries, message);
    };
    if (isSearch) this.sources.searchDocsCallback!(this.searchInput.value, done);
    else this.sources.recentDocsCallback!(done);
  }
}
