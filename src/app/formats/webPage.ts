import { extend, feature } from '../../core/compose';
import { qzConstants } from '../../core/util/qzConstants';
import { qzUtils } from '../../core/util/qzUtils';
import { Graph } from '../../editor/graph';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { createViewerScript } from './viewerScript';

/** Readers know our pages by this line. */
export const firstLine = '<!--[if IE]><meta http-equiv="X-UA-Compatible" content="IE=5,IE=9" ><![endif]-->';

/** The picture that readers see until the viewer takes its place, and where it cannot be loaded. */
export function createPicture(ui: EditorUi, graph: Graph): string {
  const background = graph.background === qzConstants.NONE ? null : graph.background;
  const svg = graph.getSvg(background, 1, 0, null, null, true, null, null, null, null, null, 'light');
  ui.editor.embedOwnImages(svg, ui.getImageCache());
  return `<img style="max-width:100%;" alt="" src="${Editor.createSvgDataUri(qzUtils.getXml(svg))}"/>`;
}

const webPage = feature<EditorUi>()({
  /**
   * A web page that shows a document and can be opened again. With a redirect it only leads to the editor. Apart from
   * the element with the character set, pages are XML too.
   */
  getHtml2(
    xml: string,
    graph: Graph,
    title?: string | null,
    _editLink?: string | null,
    redirect?: string | null,
  ): string {
    const options: Record<string, unknown> = {
      highlight: '#0000ff',
      nav: this.editor.graph.foldingEnabled,
      resize: true,
      xml: Graph.zapGremlins(xml),
      toolbar: 'pages zoom layers lightbox',
    };
    if (this.pages && this.currentPage) options.page = this.pages.indexOf(this.currentPage);
    const data = qzUtils.htmlEntities(JSON.stringify(options));
    const picture = redirect ? '' : createPicture(this, graph);
    const heading = redirect ? 'Plexigram' : title;
    const target = qzUtils.htmlEntities(redirect);
    const place = 'position:absolute;top:50%;left:50%;margin-top:-128px;margin-left:-64px;';
    const lines = [
      redirect ? null : firstLine,
      '<!DOCTYPE html>',
      redirect ? '<html xmlns="http://www.w3.org/1999/xhtml">' : '<html>',
      '<head>',
      heading ? `<title>${qzUtils.htmlEntities(heading)}</title>` : null,
      redirect ? `<meta http-equiv="refresh" content="0;URL='${target}'"/>` : null,
      '<meta charset="utf-8"/>',
      '</head>',
      '<body>',
      `<div class="qzgraph" style="max-width:100%;border:1px solid transparent;" data-qzgraph="${data}">${picture}</div>`,
      redirect
        ? `<a style="${place}" href="${target}" target="_blank">` +
          `<img border="0" src="${EditorUi.kestleHost}/images/kestlelogo128.png"/></a>`
        : createViewerScript(this),
      '</body>',
      '</html>',
      '',
    ];
    return lines.filter(line => line != null).join('\n');
  },
});

type WebPage = typeof webPage;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends WebPage {}
  namespace EditorUi {
    /** Where the application is deployed, for pages that refer to its scripts and images. */
    let kestleHost: string;
  }
}
extend(EditorUi, webPage);
EditorUi.kestleHost = globalThis.CORVANE_BASE_URL ?? '.';
