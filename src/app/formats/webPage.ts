import { extend, feature } from '../../core/compose';
import { qzConstants } from '../../core/util/qzConstants';
import { qzUtils } from '../../core/util/qzUtils';
import { Graph } from '../../editor/graph';
import { drawPicture } from '../../editor/graph/svg/drawPicture';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { carryStencils, createViewerScript } from './viewerScript';

interface PageOptions {
  title?: string | null;
  /** Where the page leads at once, in place of showing anything. */
  redirect?: string | null;
  background?: string | null;
}

/** Readers know our pages by this line. */
const firstLine = '<!--[if IE]><meta http-equiv="X-UA-Compatible" content="IE=5,IE=9" ><![endif]-->';

/** The address of one of the editor's files, for pages that are read elsewhere. */
const getHostAddress = (path: string): string =>
  new URL(path, new URL(`${EditorUi.kestleHost}/`, document.baseURI)).href;

/** A page with an element that holds a diagram, and with the script that shows it. It is XML too. */
export function createPage(element: string, script: string, { title, redirect, background }: PageOptions): string {
  const target = qzUtils.htmlEntities(redirect);
  const heading = redirect ? 'Plexigram' : title;
  const place = 'position:absolute;top:50%;left:50%;margin-top:-128px;margin-left:-64px;';
  const style = !redirect && background && background !== qzConstants.NONE ? `background-color:${background};` : '';
  const lines = [
    redirect ? null : firstLine,
    '<!DOCTYPE html>',
    redirect ? '<html xmlns="http://www.w3.org/1999/xhtml">' : '<html>',
    '<head>',
    heading ? `<title>${qzUtils.htmlEntities(heading)}</title>` : null,
    redirect ? `<meta http-equiv="refresh" content="0;URL='${target}'"/>` : null,
    '<meta charset="utf-8"/>',
    '<meta name="viewport" content="width=device-width,initial-scale=1"/>',
    '</head>',
    style ? `<body style="${qzUtils.htmlEntities(style)}">` : '<body>',
    element,
    redirect
      ? `<a style="${place}" href="${target}" target="_blank">` +
        `<img border="0" width="128" src="${getHostAddress('images/kestle.svg')}"/></a>`
      : script,
    '</body>',
    '</html>',
    '',
  ];
  return lines.filter(line => line != null).join('\n');
}

/** The picture that readers see until the viewer takes its place, and where it cannot be loaded. */
export function createPicture(ui: EditorUi, graph: Graph): string {
  const background = graph.background === qzConstants.NONE ? null : graph.background;
  const svg = drawPicture(graph, { background, theme: 'light' });
  ui.editor.embedOwnImages(svg, ui.getImageCache());
  return `<img style="max-width:100%;" alt="" src="${Editor.createSvgDataUri(qzUtils.getXml(svg))}"/>`;
}

/** Where a diagram begins, or what is selected of it. */
function getOrigin(graph: Graph, ignoreSelection: boolean): { x0: string; y0: string } {
  const { scale, translate } = graph.view;
  const selected = ignoreSelection ? null : graph.getBoundingBox(graph.getSelectionCells());
  const { x, y } = selected ?? graph.getGraphBounds();
  return { x0: String(Math.floor(x / scale - translate.x)), y0: String(Math.floor(y / scale - translate.y)) };
}

const webPage = feature<EditorUi>()({
  /** A web page that shows a document and can be opened again. With a redirect it only leads to the editor. */
  getHtml2(
    xml: string,
    graph?: Graph | null,
    title?: string | null,
    _editLink?: string | null,
    redirect?: string | null,
  ): string {
    const options: Record<string, unknown> = {
      highlight: '#0000ff',
      nav: this.editor.graph.foldingEnabled,
      filename: this.getCurrentFile()?.getTitle(),
      resize: true,
      xml: Graph.zapGremlins(xml),
      toolbar: 'pages zoom layers lightbox',
    };
    if (this.pages && this.currentPage) options.page = this.pages.indexOf(this.currentPage);
    const data = qzUtils.htmlEntities(JSON.stringify(options));
    const picture = redirect ? '' : createPicture(this, graph ?? this.editor.graph);
    const style = 'max-width:100%;border:1px solid transparent;';
    const element = `<div class="qzgraph" style="${style}" data-qzgraph="${data}">${picture}</div>`;
    return createPage(element, redirect ? '' : createViewerScript(this), { title, redirect });
  },

  /** An older kind of page, which hosts of the editor may ask for: it holds a single model, with what readers may do. */
  getHtml(
    node: Element | null,
    graph?: Graph | null,
    title?: string | null,
    editLink?: string | null,
    redirect?: string | null,
    ignoreSelection = true,
  ): string {
    const options = {
      ...(graph && getOrigin(graph, ignoreSelection)),
      ...{ pan: '1', zoom: '1', resize: '0', fit: '0', border: '20', links: '1' },
      ...(editLink && { edit: editLink }),
    };
    for (const [name, value] of Object.entries(options)) node?.setAttribute(name, value);
    const xml = node ? Graph.zapGremlins(qzUtils.getXml(node)) : '';
    const compressed = Graph.compress(xml);
    const text = Graph.decompress(compressed) === xml ? compressed : encodeURIComponent(xml);
    const element =
      '<div class="qzgraph" style="position:relative;overflow:auto;width:100%;">' +
      `<div style="width:1px;height:1px;overflow:hidden;">${text}</div></div>`;
    const address = getHostAddress('js/embed-static.min.js');
    const script = `${carryStencils(this)}<script type="text/javascript" src="${address}"></script>`;
    return createPage(element, script, { title, redirect, background: graph?.background });
  },
});

type WebPage = typeof webPage;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends WebPage {}
  namespace EditorUi {
    /** Where the application is deployed, for pages that refer to its scripts and images. */
    let kestleHost: string;
    /** Where links that only show a diagram lead to. */
    let lightboxHost: string;
  }
}
extend(EditorUi, webPage);
EditorUi.kestleHost = globalThis.CORVANE_BASE_URL ?? '.';
EditorUi.lightboxHost = (globalThis.CORVANE_LIGHTBOX_URL ?? '.').replace(/\/$/, '');
