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

async function draw(page: AppPage, parameters: ExportParameters): Promise<Buffer> {
  const rendered = page.nextMessage<RenderResult | null>('render-finished');
  page.sendMessage('render', parameters);
  const result = await rendered;
  if (!result) throw new Error('The diagram cannot be drawn');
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

/** Runs a task in a hidden page, which goes when the task is over or nobody waits for its result any more. */
async function withPage<T>(
  browser: HiddenBrowser,
  requester: AppPage,
  address: string,
  task: (page: AppPage) => Promise<T>,
): Promise<T> {
  const page = await browser.createPage();
  const close = (): void => page.close();
  requester.once('closed', close);
  try {
    await Promise.all([page.nextMessage('app-load-finished'), page.open(address)]);
    return await task(page);
  } finally {
    requester.off('closed', close);
    page.close();
  }
}

/** The written file as Base64 text. */
export async function exportDiagram(
  browser: HiddenBrowser,
  requester: AppPage,
  parameters: ExportParameters,
): Promise<string> {
  if (parameters.format === 'vsdx') return exportVsdx(browser, requester, parameters);
  const file = await withPage(browser, requester, exportPage, page => draw(page, parameters));
  return file.toString('base64');
}

/** The editor itself writes VSDX packages, in a hidden page of its own. */
const exportVsdx = (browser: HiddenBrowser, requester: AppPage, parameters: ExportParameters): Promise<string> =>
  withPage(browser, requester, editorPage, async page => {
    const finished = page.nextMessage<string | null>('export-vsdx-finished');
    page.sendMessage('export-vsdx', parameters);
    const data = await finished;
    if (!data) throw new Error('The VSDX file cannot be written');
    return data;
  });
