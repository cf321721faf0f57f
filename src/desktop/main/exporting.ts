import type { AppPage } from '../platform/AppPage';
import type { HiddenBrowser } from '../platform/HiddenBrowser';
import { mergePdfs } from './mergePdfs';
import { writePngResolution, writePngWithText } from './pngChunks';

/** Exports that need a renderer of their own: a hidden page draws them and the main process takes the result. */

/** The fields that the main process reads; the export page reads the others. */
interface ExportParameters {
  format: string;
  xml: string;
  bg?: string | null;
  embedXml?: string;
  dpi?: string | number | null;
  filename?: string;
  [field: string]: unknown;
}

interface RenderResult {
  /** The drawn area of the page as JSON text. */
  bounds: string;
  pageCount: number;
  /** The addresses of images that could not be loaded. */
  missing: string[];
}

const exportPage = 'export3.html';
const editorPage = 'index.html?desktop=hidden';

/** A picture of the drawn area, not of the window that nobody sees. */
async function capture(
  page: AppPage,
  { bounds }: RenderResult,
  format: 'png' | 'jpeg',
  transparent: boolean,
): Promise<Buffer> {
  if (transparent) {
    await page.session.send('Emulation.setDefaultBackgroundColorOverride', { color: { r: 0, g: 0, b: 0, a: 0 } });
  }
  const { x = 0, y = 0, width, height } = JSON.parse(bounds);
  const { data } = await page.session.send('Page.captureScreenshot', {
    format,
    captureBeyondViewport: true,
    clip: { x, y, width: Math.ceil(width), height: Math.ceil(height), scale: 1 },
  });
  return Buffer.from(data, 'base64');
}

async function toPdf(page: AppPage, { embedXml, xml, filename }: ExportParameters): Promise<Buffer> {
  // The export page gives every printed page its own size.
  const { data } = await page.session.send('Page.printToPDF', {
    printBackground: true,
    preferCSSPageSize: true,
    // Tags for each label take a third of the time, and most of the file.
    generateTaggedPDF: false,
    marginTop: 0,
    marginBottom: 0,
    marginLeft: 0,
    marginRight: 0,
  });
  const title = filename?.replace(/(\.kestle)?\.pdf$/i, '');
  return Buffer.from(await mergePdfs([Buffer.from(data, 'base64')], embedXml === '1' ? xml : null, title));
}

async function toPng(
  page: AppPage,
  result: RenderResult,
  { bg, embedXml, xml, dpi }: ExportParameters,
): Promise<Buffer> {
  let png = await capture(page, result, 'png', !bg || bg === 'none');
  if (Number(dpi) > 0) png = writePngResolution(png, Number(dpi));
  return embedXml === '1' ? writePngWithText(png, 'qzfile', xml) : png;
}

async function toSvg(page: AppPage): Promise<Buffer> {
  const answer = page.nextMessage<string | null>('svg-data');
  page.sendMessage('get-svg-data');
  const svg = await answer;
  if (!svg) throw new Error('The SVG file cannot be written');
  return Buffer.from(svg);
}

/** The share of an export that is done once the diagram is drawn. The browser doesn't tell how far it is with a file. */
const DRAWN = 0.5;

async function draw(page: AppPage, requester: AppPage, parameters: ExportParameters): Promise<Buffer> {
  const tellProgress = (share: number): void => requester.sendMessage('export-progress', DRAWN * share);
  page.on('message', (channel, share) => {
    if (channel === 'render-progress') tellProgress(share);
  });
  const rendered = page.nextMessage<RenderResult | null>('render-finished');
  page.sendMessage('render', parameters);
  const result = await rendered;
  if (!result) throw new Error('The diagram cannot be drawn');
  tellProgress(1);
  requester.sendMessage('export-missing', result.missing);
  switch (parameters.format) {
    case 'pdf':
      return toPdf(page, parameters);
    case 'svg':
      return toSvg(page);
    case 'jpg':
    case 'jpeg':
      return capture(page, result, 'jpeg', false);
    default:
      return toPng(page, result, parameters);
  }
}

export async function loadPage(browser: HiddenBrowser, address: string): Promise<AppPage> {
  const page = await browser.createPage();
  try {
    await Promise.all([page.nextMessage('app-load-finished'), page.open(address)]);
    return page;
  } catch (error) {
    page.close();
    throw error;
  }
}

/** How long a page waits for an export that the user may have given up, in milliseconds. */
const patience = 60_000;
/** The page that waits. */
let prepared: Promise<AppPage> | null = null;

/** Loads a page while the user still chooses what to export. */
export function prepareExport(browser: HiddenBrowser): void {
  if (prepared) return;
  const loading = loadPage(browser, exportPage);
  prepared = loading;
  const forget = (): void => {
    if (prepared === loading) prepared = null;
  };
  const wait = (page: AppPage): void => {
    page.once('closed', forget);
    const giveUp = (): void => {
      if (prepared !== loading) return;
      prepared = null;
      page.close();
    };
    setTimeout(giveUp, patience).unref();
  };
  loading.then(wait, forget);
}

function takePage(browser: HiddenBrowser): Promise<AppPage> {
  const loading = prepared;
  prepared = null;
  const load = (): Promise<AppPage> => loadPage(browser, exportPage);
  return loading?.catch(load) ?? load();
}

/** What a window emits when its user has given up the export that it waits for. */
export const GIVEN_UP = 'exportGivenUp';

/** Runs a task in a hidden page, which goes when the task is over or nobody waits for its result any more. */
async function withPage<T>(page: AppPage, requester: AppPage, task: () => Promise<T>): Promise<T> {
  const close = (): void => page.close();
  requester.once('closed', close);
  requester.once(GIVEN_UP, close);
  try {
    return await task();
  } finally {
    requester.off('closed', close);
    requester.off(GIVEN_UP, close);
    close();
  }
}

/** The written file as Base64 text. */
async function exportDiagram(
  browser: HiddenBrowser,
  requester: AppPage,
  parameters: ExportParameters,
): Promise<string> {
  if (parameters.format === 'vsdx') return exportVsdx(browser, requester, parameters);
  const page = await takePage(browser);
  const file = await withPage(page, requester, () => draw(page, requester, parameters));
  return file.toString('base64');
}

/** The editor itself writes VSDX packages, in a hidden page of its own. */
async function exportVsdx(browser: HiddenBrowser, requester: AppPage, parameters: ExportParameters): Promise<string> {
  const page = await loadPage(browser, editorPage);
  return withPage(page, requester, async () => {
    const finished = page.nextMessage<string | null>('export-vsdx-finished');
    page.sendMessage('export-vsdx', parameters);
    const data = await finished;
    if (!data) throw new Error('The VSDX file cannot be written');
    return data;
  });
}

/** Sends a page the export that it has asked for. */
export async function answerExport(browser: HiddenBrowser, page: AppPage, parameters: ExportParameters): Promise<void> {
  try {
    page.sendMessage('export-success', await exportDiagram(browser, page, parameters));
  } catch (error) {
    console.error(error);
    page.sendMessage('export-error');
  }
}
