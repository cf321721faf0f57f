/*
 * When the `test` parameter of the address is 1, replaces the sidebar's folding handler by one
 * that also gives open palettes a save button. A single listener on the title folds, unfolds,
 * fills a palette on its first opening and hands clicks on the button to `savePalette`. From there
 * the pictures are copied into an SVG grid, their images converted, and the result drawn through
 * an `Image` onto a canvas that is saved as PNG.
 */
import { qzSvgCanvas2D } from '../../core/canvas/qzSvgCanvas2D';
import { qzConstants } from '../../core/util/qzConstants';
import { qzEvent } from '../../core/util/qzEvent';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { Graph } from '../../editor/graph';
import { Sidebar } from '../../editor/sidebar/Sidebar';
import { Editor } from '../../editor/ui/Editor';
import type { EditorUi } from '../../editor/ui/EditorUi';

/**
 * The width follows from the grid: 12 on the left, 6 steps of 68 and 12 on the right make 432. A
 * change to one of these constants has to be carried over here.
 */
const WIDTH = 432;
const COLUMNS = 6;
/** From one picture to the next. */
const STEP = 68;
const LEFT = 12;
const TOP = 24;

/** Draws the small pictures of a palette below its title. */
function drawPalette(sidebar: Sidebar, title: string, content: HTMLElement): [svg: SVGSVGElement, height: number] {
  const pictures = content.querySelectorAll('.geItem > svg');
  // Seven pictures need two rows, so 2 × 68 + 24 + 12 = 172. An empty palette still gets 36,
  // enough for its title.
  const height = STEP * Math.ceil(pictures.length / COLUMNS) + TOP + LEFT;
  const root = Graph.createSvgNode(0, 0, WIDTH, height, '#ffffff');
  const canvas = new qzSvgCanvas2D(root);
  canvas.setFontFamily(qzConstants.DEFAULT_FONTFAMILY);
  canvas.setFontStyle(qzConstants.FONT_BOLD);
  canvas.setFontColor('rgb(80, 80, 80)');
  canvas.setFontSize(14);
  canvas.text(6, 0, 0, 0, title, qzConstants.ALIGN_LEFT, qzConstants.ALIGN_TOP, false, '', null, false, 0, null);
  pictures.forEach((picture, index) => {
    // Appending the picture itself would take it out of the sidebar.
    const copy = picture.cloneNode(true) as SVGElement;
    // An inline width or height would win over the attributes set next.
    copy.removeAttribute('style');
    copy.setAttribute('width', String(sidebar.thumbWidth));
    copy.setAttribute('height', String(sidebar.thumbHeight));
    // The picture with index 7 is in column 1 of row 1, at x = 12 + 68 = 80 and y = 24 + 68 = 92.
    copy.setAttribute('x', String(LEFT + STEP * (index % COLUMNS)));
    copy.setAttribute('y', String(TOP + STEP * Math.floor(index / COLUMNS)));
    root.append(copy);
  });
  return [root, height];
}

function savePalette(sidebar: Sidebar, title: string, content: HTMLElement): void {
  const ui: EditorUi = sidebar.editorUi;
  const [svg, height] = drawPalette(sidebar, title, content);
  ui.editor.convertImages(svg, root => {
    const image = new Image();
    image.onload = () => {
      const canvas = document.createElement('canvas');
      // A canvas is 300 by 150 unless told otherwise, which would cut the picture off.
      canvas.width = WIDTH;
      canvas.height = height;
      canvas.getContext('2d')!.drawImage(image, 0, 0);
      ui.saveCanvas(canvas, null, 'png');
    };
    image.onerror = error => ui.handleError(error);
    image.src = Editor.createSvgDataUri(`${Graph.xmlDeclaration}\n${Graph.svgDoctype}\n${qzUtils.getXml(root)}`);
  });
}

/** For those who document the palettes: open ones have a button that saves them as an image. */
if (urlParams.test === '1') {
  Sidebar.prototype.addFoldingHandler = function (title, content, funct) {
    let fill = funct;
    const button = document.createElement('button');
    button.style.marginLeft = '4px';
    button.textContent = qzResources.get('save');
    const showIcon = (image: string): void => {
      title.style.background = `url("${image}") 0% 50% no-repeat`;
    };
    const isShown = (): boolean => content.style.display !== 'none';
    showIcon(isShown() ? this.expandedImage : this.collapsedImage);
    if (isShown()) title.append(button);

    title.addEventListener('click', event => {
      qzEvent.consume(event);
      if ((event.target as Element).nodeName === 'BUTTON') {
        savePalette(this, title.querySelector('span')?.textContent ?? '', content);
        return;
      }
      if (isShown()) {
        content.style.display = 'none';
        showIcon(this.collapsedImage);
        button.remove();
        return;
      }
      content.style.display = 'block';
      showIcon(this.expandedImage);
      if (!fill) {
        title.append(button);
        return;
      }
      const run = fill;
      fill = null;
      // The button was removed when the palette was folded, so this markup doesn't contain it.
      // Otherwise restoring the markup would leave a dead copy beside the real button.
      const markup = title.innerHTML;
      title.style.cursor = 'wait';
      title.textContent = `${qzResources.get('loading')}...`;
      // Filling blocks the page, so it waits for a later task to let the loading text appear
      // first.
      window.setTimeout(() => {
        run(content);
        title.style.cursor = '';
        title.innerHTML = markup;
        title.append(button);
      }, 0);
    });
  };
}
