import { extend, feature } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import { qzClient } from '../../core/util/qzClient';
import type { qzRectangle } from '../../core/util/qzRectangle';
import { Editor } from '../ui/Editor';
import { Sidebar } from './Sidebar';
import { sketchCells } from './sketch';

/** What the colour "default" is filled with, so that shapes stand out from the sidebar. */
const getBackground = (): string => (Editor.isDarkMode() ? '#2a252f' : '#f1f3f4');

/** At smaller scales nobody can read texts, and lines of a whole pixel would cover everything. */
const SMALLEST_SCALE = 0.04;

/** Makes a picture of a drawing in its true size smaller. Its lines get thin, but stay in sight. */
function shrink(picture: Element, { x, y, width, height }: qzRectangle): void {
  picture.setAttribute('viewBox', `${x} ${y} ${width} ${height}`);
  picture.classList.add('geTinyPicture');
  for (const text of picture.querySelectorAll('foreignObject, text')) text.remove();
}

let copies = 0;

/** Gradients and clips are found by id in the whole page: each picture gets its own. */
function separateIds(svg: Element): void {
  const elements = svg.querySelectorAll('[id]');
  if (elements.length === 0) return;
  const suffix = `-thumb${++copies}`;
  const ids = new Set(Array.from(elements, element => element.id));
  for (const element of elements) element.id += suffix;
  for (const element of svg.querySelectorAll('*')) {
    for (const attribute of element.attributes) {
      const id = /^(?:url\(["']?)?#([^)"']+)/.exec(attribute.value)?.[1];
      if (id && ids.has(id)) attribute.value = attribute.value.replace(`#${id}`, `#${id}${suffix}`);
    }
  }
}

interface ThumbOptions {
  width: number;
  height: number;
  title?: string | null;
  showLabel?: boolean | null;
  showTitle?: boolean | null;
  background?: string | null;
  /** Free space around the picture, in pixels. */
  border?: number | null;
  /** Without a scale, the cells are fitted into the picture and centred. */
  scale?: number | null;
}

const thumbnails = feature<Sidebar>()({
  /** Draws the cells as a small picture into the parent and returns how large they are. */
  drawThumb(cells: qzCell[], parent: HTMLElement, options: ThumbOptions): qzRectangle {
    const { width, height, title, showLabel, showTitle, background, border, scale } = options;
    const { graph, thumbBorder } = this;
    const { view, model } = graph;
    const withoutForeignObjects = qzClient.NO_FO;
    qzClient.NO_FO = Editor.originalNoForeignObject;
    graph.labelsVisible = showLabel ?? true;
    graph.shapeBackgroundColor = background ?? getBackground();
    graph.shapeForegroundColor = this.editorUi.editor.graph.shapeForegroundColor;
    try {
      view.scaleAndTranslate(scale ?? 1, 0, 0);
      const sketch = sketchCells(graph, cells);
      if (!sketch) graph.addCells(cells);
      const bounds = sketch?.bounds ?? graph.getGraphBounds().clone();
      const fit = Math.min((width - 2 * thumbBorder) / bounds.width, (height - 2 * thumbBorder) / bounds.height);
      const isTiny = !!sketch || (scale == null && fit < SMALLEST_SCALE);
      if (scale == null && !isTiny) {
        const s = Math.floor(fit * 100) / 100;
        view.scaleAndTranslate(
          s,
          (width - bounds.width * s) / 2 / s - bounds.x,
          (height - bounds.height * s) / 2 / s - bounds.y,
        );
      }
      const picture = sketch?.picture ?? this.copyDrawing();
      if (isTiny) shrink(picture, bounds);
      // As a part of a line of text, one that is lower than the line would stand at the bottom of that
      picture.style.cssText = `display: block; position: relative; overflow: ${scale == null ? 'hidden' : 'visible'};`;
      picture.style.left = picture.style.top = `${border ?? thumbBorder}px`;
      picture.style.width = `${width}px`;
      picture.style.height = `${height}px`;
      this.disablePointerEvents(picture);
      parent.append(picture);
      if (this.sidebarTitles && title != null && showTitle !== false) this.addTitleLine(parent, title);
      return bounds;
    } finally {
      model.clear();
      view.scaleAndTranslate(1, 0, 0);
      graph.shapeBackgroundColor = getBackground();
      qzClient.NO_FO = withoutForeignObjects;
    }
  },

  /** The same for plug-ins. */
  createThumb(
    cells: qzCell[],
    width: number,
    height: number,
    parent: HTMLElement,
    title?: string | null,
    showLabel?: boolean | null,
    showTitle?: boolean | null,
    _w?: number | null,
    _h?: number | null,
    bg?: string | null,
    border?: number | null,
    scale?: number | null,
  ): qzRectangle {
    const texts = { title, showLabel, showTitle };
    return this.drawThumb(cells, parent, { width, height, ...texts, background: bg, border, scale });
  },

  /** What the hidden graph shows now, for another place in the page. */
  copyDrawing(): HTMLElement | SVGElement {
    const { view, container } = this.graph;
    if ((view.getCanvas() as SVGElement).ownerSVGElement && !qzClient.NO_FO) {
      const copy = view.copyDrawing();
      separateIds(copy);
      return copy;
    }
    const copy = container!.cloneNode(false) as HTMLElement;
    copy.innerHTML = container!.innerHTML;
    return copy;
  },

  addTitleLine(parent: HTMLElement, title: string): void {
    parent.style.height = `${this.thumbHeight + this.sidebarTitleSize + 8}px`;
    const line = document.createElement('div');
    line.className = 'geItemTitle';
    line.style.fontSize = `${this.sidebarTitleSize}px`;
    line.textContent = title;
    parent.append(line);
  },

  /** The pointer reaches the item below the picture. */
  disablePointerEvents(node: Element): void {
    (node as HTMLElement).style.pointerEvents = 'none';
    for (const element of node.querySelectorAll<HTMLElement>('[pointer-events], [style*="pointer-events"]')) {
      element.setAttribute('pointer-events', 'none');
      element.style.pointerEvents = 'none';
    }
  },
});

type Thumbnails = typeof thumbnails;
declare module './Sidebar' {
  interface Sidebar extends Thumbnails {}
}
extend(Sidebar, thumbnails);
