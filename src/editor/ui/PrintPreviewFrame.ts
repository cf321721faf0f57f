import type { qzRectangle } from '../../core/util/qzRectangle';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import type { qzPrintPreview } from '../../core/view/qzPrintPreview';
import { debounce } from './debounce';
import { Editor } from './Editor';
import type { EditorUi } from './EditorUi';
import { rest } from './LongWork';
import { drawPages, openPreview, type PrintOptions } from './printing';

/** The preview shows the beginning of long documents; drawing all of it would take too long for every change. */
const maxPages = 8;
/** Large diagrams lie on hundreds of sheets. */
const maxSheets = 24;
/** How long the longer side of a page is, so that sheets of the same paper have one size whichever way they lie. */
const pageLength = 200;
const updateInterval = 300;

/** The frame has the colours of the window around it, its sheets those of paper. */
const getCss = (): string => `
  html { height: 100%; color-scheme: ${Editor.isDarkMode() ? 'dark' : 'light'}; --scroll: rgb(128 128 128 / 60%); }
  ::-webkit-scrollbar { height: 10px; }
  ::-webkit-scrollbar-thumb { border: 3px solid transparent; border-radius: 5px; background: var(--scroll) content-box; }
  @supports not selector(::-webkit-scrollbar-thumb) {
    html { scrollbar-color: var(--scroll) transparent; scrollbar-width: thin; }
  }
  body { display: flex; gap: 10px; align-items: center; box-sizing: border-box; min-width: 100%; width: max-content;
    height: 100%; padding: 10px; background: none; }
  body > div { flex: none; margin: 0; background: #fff; color: #000; color-scheme: light;
    box-shadow: 0 1px 4px rgb(0 0 0 / 30%); }
  body > div:first-of-type { margin-left: auto; }
  body > div:last-of-type { margin-right: auto; }
  body > div > svg { width: 100% !important; height: 100% !important; }
  a { pointer-events: none; }
`;

/** The pages as they will be printed, small and side by side. */
export class PrintPreviewFrame {
  readonly element = document.createElement('iframe');
  /** Shows the pages with other options. */
  readonly update: (options: PrintOptions, paper: qzRectangle | null) => void;
  /** The preview that is being drawn, or was last. */
  private preview: qzPrintPreview | null = null;

  constructor(private readonly editorUi: EditorUi) {
    this.element.className = 'gePrintPreview';
    this.element.title = qzResources.get('preview');
    // There is nothing to press. The button for the preview opens one that the keyboard can scroll.
    this.element.tabIndex = -1;
    this.update = debounce((options, paper) => this.draw(options, paper), updateInterval);
  }

  private async draw(options: PrintOptions, paper: qzRectangle | null): Promise<void> {
    const target = this.element.contentWindow;
    if (!target) return;
    // The page around the editor may separate all frames in it. The pages can be printed even so.
    this.element.hidden = !this.element.contentDocument;
    if (this.element.hidden) return;
    const { allPages, pagesFrom, pagesTo } = options;
    const first = allPages ? 1 : pagesFrom;
    const last = Math.min(first + maxPages - 1, allPages ? (this.editorUi.pages?.length ?? 1) : pagesTo);
    const shown = { ...options, allPages: false, pagesFrom: first, pagesTo: last };
    const setUp = (preview: qzPrintPreview): void => {
      preview.addPageCss = false;
      preview.getPageClassCss = (name, { width, height }) => {
        const pageHeight = ((pageLength * height) / Math.max(width, height)).toFixed(2);
        const margin = preview.pageMargin.toFixed(2);
        const className = qzUtils.htmlEntities(name);
        // In low windows, whole pages are smaller
        const size = `height:min(${pageHeight}px,100%);aspect-ratio:${width}/${height}`;
        return `.${className}{${size}}.${className}>svg{margin:${margin}px}`;
      };
    };
    const preview = openPreview(this.editorUi, paper, { target, css: getCss(), setUp })!;
    this.preview = preview;
    const sheets = drawPages(preview, this.editorUi, shown, paper, maxSheets);
    const isWanted = (): boolean => this.preview === preview && this.element.isConnected;
    // Nobody waits for it, so the window goes on answering
    for (const _sheet of sheets) {
      await rest();
      if (!isWanted()) return;
    }
    preview.closeDocument();
  }
}
