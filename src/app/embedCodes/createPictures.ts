import { qzUtils } from '../../core/util/qzUtils';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi';
import { drawCanvas } from '../formats/pictures/canvasExport';
import type { EmbedOptions } from './EmbedOptionsDialog';

export type PictureOptions = Pick<EmbedOptions, 'fit' | 'shadow' | 'retina' | 'lightbox' | 'edit' | 'layers'>;

/** Pictures for other pages. A click opens the diagram that they carry in a window of the editor. */

/** `data` is JavaScript that gives what the picture `p` carries; `isOther` tells clicks that mean something else. */
function createClickHandler(ui: EditorUi, { edit, layers }: PictureOptions, data: string, isOther = ''): string {
  const page = ui.getSelectedPageIndex();
  const parameters = { client: 1, lightbox: 1, page, edit: edit && '_blank', layers: layers && 1 };
  const query = Object.entries(parameters).flatMap(([name, value]) => (value ? [`${name}=${value}`] : []));
  const address = new URL(`?${query.join('&')}`, `${EditorUi.lightboxHost}/`).href;
  // Without "window", names mean the operations of the element and the document here.
  return (
    `(function(p,e){${isOther}if(p.wnd&&!p.wnd.closed){p.wnd.focus();return}` +
    `var l=function(m){if(m.data!=='ready'||m.source!==p.wnd)return;window.removeEventListener('message',l);` +
    `p.wnd.postMessage(${data},'*')};window.addEventListener('message',l);p.wnd=window.open('${address}')})(this,event)`
  );
}

const getStyle = ({ fit, lightbox }: PictureOptions, more = ''): string =>
  `${lightbox ? 'cursor:pointer;' : ''}${fit ? `max-width:100%;${more}` : ''}`;

/** An image element as text. What has no value is left out. */
function writeImage(attributes: Record<string, string | number | false>): string {
  const text = Object.entries(attributes).flatMap(([name, value]) =>
    value ? [`${name}="${qzUtils.htmlEntities(String(value))}"`] : [],
  );
  return `<img ${text.join(' ')}/>`;
}

const sendSource = "p.getAttribute('src')";

/** An image element with the diagram as pixels, for screens with twice as many of them with `retina`. */
export function createEmbedImage(
  ui: EditorUi,
  options: PictureOptions,
  callback: (text: string) => void,
  error: (cause: unknown) => void,
): void {
  const { graph } = ui.editor;
  const { width, height } = graph.getGraphBounds();
  const { scale } = graph.view;
  const xml = options.lightbox ? ui.getFileText({ form: 'xml' }) : null;
  const write = (canvas: HTMLCanvasElement): void => {
    const image = writeImage({
      src: ui.createImageDataUri(canvas, xml, 'png'),
      width: options.retina && Math.round(width / scale),
      height: options.retina && Math.round(height / scale),
      style: getStyle(options),
      onclick: options.lightbox && createClickHandler(ui, options, sendSource),
    });
    callback(image);
  };
  const { shadow, retina } = options;
  const picture = { scale: retina ? 2 : 1, hasShadow: shadow, isShadowInBorder: true, border: Editor.defaultBorder };
  drawCanvas(ui.editor, graph, picture, { imageCache: ui.getImageCache() }).then(
    ({ canvas }) => ui.tryAndHandle(() => write(canvas), error),
    error,
  );
}

/** The diagram as SVG that becomes part of the page, with its links. */
export function createEmbedSvg(ui: EditorUi, options: PictureOptions, callback: (text: string) => void): void {
  const write = (svg: string): void => {
    const root = qzUtils.parseXml(svg).documentElement;
    for (const link of root.querySelectorAll('a[target="_blank"]')) {
      const address = link.getAttribute('href') ?? link.getAttribute('xlink:href');
      if (address?.startsWith('#')) link.removeAttribute('target');
    }
    const [width, height] = ['width', 'height'].map(name => Number.parseInt(root.getAttribute(name) ?? '', 10));
    if (options.fit) {
      root.setAttribute('viewBox', `-0.5 -0.5 ${width} ${height}`);
      root.removeAttribute('height');
    }
    const style = getStyle(options, `max-height:${height}px;`);
    if (style) root.setAttribute('style', style);
    if (options.lightbox) {
      root.setAttribute('content', encodeURIComponent(ui.getFileText({ form: 'xml' })));
      const isLink = "if(e.target.closest('a'))return;";
      const data = "decodeURIComponent(p.getAttribute('content'))";
      root.setAttribute('onclick', createClickHandler(ui, options, data, isLink));
    }
    callback(qzUtils.getXml(root));
  };
  ui.writeEmbeddedSvg(ui.editor.graph, {
    callback: write,
    isFragment: true,
    scale: 1,
    hasShadow: options.shadow,
  });
}

/** The same picture as an image element of its own, where links don't work. */
export function createEmbedSvgImage(ui: EditorUi, options: PictureOptions, callback: (text: string) => void): void {
  const write = (svg: string): void =>
    callback(
      writeImage({
        src: Editor.createSvgDataUri(svg),
        style: getStyle(options),
        onclick: options.lightbox && createClickHandler(ui, options, sendSource),
      }),
    );
  const xml = options.lightbox ? ui.getFileText({ form: 'xml' }) : null;
  ui.writeEmbeddedSvg(ui.editor.graph, {
    callback: write,
    isFragment: true,
    scale: 1,
    hasShadow: options.shadow,
    xml,
  });
}
