import { extend, feature } from '../../core/compose';
import { qzConstants } from '../../core/util/qzConstants';
import { qzResources } from '../../core/util/qzResources';
import { qzXmlRequest } from '../../core/util/qzXmlRequest';
import { Graph } from '../../editor/graph';
import { getGridColor } from '../../editor/graph/styles/looks';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { MODE_BROWSER, MODE_DEVICE } from '../files/modes';
import { isSuccess } from '../formats/resources/urls';
import { DOWNLOAD, NEW_WINDOW } from './places';

/** Pages of the document, counted from 0. */
export interface PageRange {
  from: number;
  to: number;
}

/** What is drawn outside of the window, and how. */
export interface RequestOptions {
  ignoreSelection?: boolean | null;
  transparent?: boolean | null;
  currentPage?: boolean | null;
  scale?: number | null;
  border?: number | null;
  grid?: boolean | null;
  /** The file carries the document. */
  includeXml?: boolean | null;
  pageRange?: PageRange | null;
  /** The paper of a PDF file takes the size of the diagram. */
  crop?: boolean | null;
  /** Free space on the paper of a PDF file. */
  margin?: number | null;
  /** Spreads each page of the document over the given sheets. */
  fit?: boolean | null;
  sheetsAcross?: number | null;
  sheetsDown?: number | null;
}

/** The fields of a request; those without a value are not sent. */
type ExportParameters = Record<string, string | number | null | undefined>;

/** A request to a service, or to the desktop's main process, which takes its place. */
interface ExportRequest {
  send(done?: (() => void) | null, error?: ((...causes: any[]) => void) | null): void;
  getStatus(): number | null;
  getText(): string;
  /** Lets the answer arrive in a window of its own. */
  simulate?(doc?: Document | null, target?: string | null): void;
}

/** Makes the request for the name that the user gave it, with "1" for an answer in Base64; null sends nothing. */
type CreateRequest = (name: string | null, base64: string) => ExportRequest | null;

const flag = (value: unknown): string => (value ? '1' : '0');

/** Formats that can do without a background. */
const transparentFormats = ['png', 'pdf', 'svg'];

const storedTypes: Record<string, string> = { pdf: 'application/pdf', xmlpng: 'image/png' };

function getBackground({ background }: Graph, format: string, isTransparent: boolean): string {
  if (isTransparent && transparentFormats.includes(format)) return qzConstants.NONE;
  if (!isTransparent && (!background || background === qzConstants.NONE)) return '#ffffff';
  return background ?? qzConstants.NONE;
}

/** The tags that are hidden on each page of a request. Documents don't tell: it is how they are looked at. */
function getHiddenTags({ pages, currentPage, editor }: EditorUi, hasAllPages: boolean): string[][] {
  const shown = editor.graph.hiddenTags;
  if (!hasAllPages || !pages) return [shown];
  return pages.map(page => (page === currentPage ? shown : (page.viewState?.hiddenTags ?? [])));
}

/** What a service that draws the diagram elsewhere has to know of this window. */
function getExtras(ui: EditorUi, hasGrid: boolean, hasAllPages: boolean): string {
  const { graph } = ui.editor;
  const { view, gridSize } = graph;
  const color = getGridColor(graph, false);
  const hiddenTags = getHiddenTags(ui, hasAllPages);
  return JSON.stringify({
    globalVars: graph.getExportVariables(),
    ...(hiddenTags.some(tags => tags.length) && { hiddenTags }),
    ...(hasGrid && { grid: { size: gridSize, steps: view.gridSteps, color } }),
    ...(Graph.translateDiagram && { diagramLanguage: Graph.diagramLanguage }),
  });
}

/** Makes a request by the operation that the desktop replaces, which takes all that in a row. */
export const createRequest = (
  ui: EditorUi,
  name: string | null,
  format: string,
  base64: string,
  options: RequestOptions,
): ExportRequest =>
  ui.createDownloadRequest(
    name,
    format,
    options.ignoreSelection,
    base64,
    options.transparent,
    options.currentPage,
    options.scale,
    options.border,
    options.grid,
    options.includeXml,
    options.pageRange,
    null,
    null,
    options.crop,
    options.margin,
    options.fit,
    options.sheetsAcross,
    options.sheetsDown,
  );

/** Exports that are drawn outside of the window: by a service, or by the desktop's main process. */
const requests = feature<EditorUi>()({
  downloadRequestBuilder(
    filename: string | null,
    format: string,
    ignoreSelection?: boolean | null,
    base64?: string | null,
    transparent?: boolean | null,
    currentPage?: boolean | null,
    scale?: number | null,
    border?: number | null,
    grid?: boolean | null,
    includeXml?: boolean | null,
    pageRange?: PageRange | null,
    w?: number | null,
    h?: number | null,
    crop?: boolean | null,
    margin?: number | null,
    fit?: boolean | null,
    sheetsAcross?: number | null,
    sheetsDown?: number | null,
  ): ExportParameters {
    const { graph } = this.editor;
    const isEditablePng = format === 'xmlpng';
    const isPdf = format === 'pdf';
    const isSinglePage = currentPage !== false && !isEditablePng;
    const xml = this.getFileText({
      form: 'xml',
      ignoreSelection,
      currentPage: isSinglePage,
      uncompressed: !Editor.defaultCompressed,
      // Whoever gets the whole document finds the pages behind others there
      resolveReferences: isPdf && isSinglePage && graph.backgroundImage !== null,
    });
    const { width, height } = graph.getGraphBounds();
    if (!EditorUi.isElectronApp && (width * height > MAX_AREA || xml.length > MAX_REQUEST_SIZE)) {
      throw new Error(qzResources.get('drawingTooLarge'));
    }
    const shownPage = isEditablePng || format === 'svg' ? this.getSelectedPageIndex() : null;
    const sizeOf = (value?: number | null): number | null => (Number.isFinite(value) ? value! : null);
    return {
      format: isEditablePng ? 'png' : format,
      from: isPdf ? pageRange?.from : shownPage,
      to: isPdf ? pageRange?.to : null,
      allPages: isPdf && !pageRange && currentPage === false ? '1' : null,
      bg: getBackground(graph, isEditablePng ? 'png' : format, !!transparent),
      base64,
      embedXml: flag(includeXml || isEditablePng),
      xml,
      filename: filename ?? '',
      extras: getExtras(this, !!grid, !isSinglePage && ignoreSelection !== false),
      scale,
      border,
      pageMargin: margin,
      w: sizeOf(w),
      h: sizeOf(h),
      crop: flag(crop),
      fit: flag(fit),
      sheetsAcross,
      sheetsDown,
    };
  },

  createDownloadRequest(...args: DownloadArguments): ExportRequest {
    const fields = Object.entries(this.downloadRequestBuilder(...args))
      .filter(([, value]) => value != null)
      .map(([name, value]) => `${name}=${encodeURIComponent(value!)}&`);
    return new qzXmlRequest(EXPORT_URL, fields.join(''));
  },

  /** Content that comes back from a service as a download. */
  createEchoRequest(
    data: string,
    filename?: string | null,
    mimeType?: string | null,
    base64Encoded?: boolean | null,
    format?: string | null,
    base64Response?: string | null,
  ): qzXmlRequest {
    const fields = [
      `xml=${encodeURIComponent(data)}`,
      mimeType && `mime=${mimeType}`,
      format && `format=${format}`,
      base64Response && `base64=${base64Response}`,
      filename && `filename=${encodeURIComponent(filename)}`,
      base64Encoded && 'binary=1',
    ];
    return new qzXmlRequest(SAVE_URL, fields.filter(Boolean).join('&'));
  },

  /** Asks for a place and has an export made there. `data` is its content when the window has it already. */
  saveRequest(
    filename: string,
    format: string,
    createRequest: CreateRequest,
    data?: string | null,
    base64Encoded?: boolean | null,
    mimeType?: string | null,
    allowTab = true,
  ): void {
    const disabled = [MODE_BROWSER, ...(allowTab ? [] : [NEW_WINDOW])];
    this.askForPlace(filename, disabled, (name, mode, folderId) => {
      if (mode !== NEW_WINDOW && !name) return;
      const isHandedOver = [MODE_DEVICE, DOWNLOAD, NEW_WINDOW].includes(mode);
      const request = createRequest(mode === NEW_WINDOW ? null : name, flag(!isHandedOver));
      if (!request) return;
      if (isHandedOver && request.simulate) {
        request.simulate(document, '_blank');
        return;
      }
      const type = mimeType ?? storedTypes[format] ?? `image/${format}`;
      const store = (content: string, isBase64: boolean): void =>
        this.storeExport(content, name, type, isBase64, mode, folderId);
      if (data != null) store(data, !!base64Encoded);
      else this.sendRequest(request, answer => store(answer, true));
    });
  },

  /** Waits for the answer of a service. */
  sendRequest(request: ExportRequest, success: (answer: string) => void): void {
    if (!this.spinner.spin(document.body, qzResources.get('saving'))) return;
    const finish = (): void => {
      this.spinner.stop();
      if (isSuccess(request)) success(request.getText());
      else this.handleError({ message: qzResources.get('errorSavingFile') });
    };
    request.send(finish, (...causes) => {
      this.spinner.stop();
      this.handleError(causes.at(-1));
    });
  },

  /** Saves content that the window has made. */
  saveData(
    filename: string,
    format: string,
    data: string,
    mimeType?: string | null,
    base64Encoded?: boolean | null,
  ): void {
    if (this.isLocalFileSave()) {
      this.saveLocalFile(data, filename, mimeType ?? '', !!base64Encoded, format);
      return;
    }
    const createRequest: CreateRequest = (name, base64) =>
      this.createEchoRequest(data, name, mimeType, base64Encoded, format, base64);
    this.saveRequest(filename, format, createRequest, data, base64Encoded, mimeType);
  },
});

type Requests = typeof requests;
type DownloadArguments = Parameters<Requests['downloadRequestBuilder']>;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends Requests {}
}
extend(EditorUi, requests);
