import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzResources } from '../../../core/util/qzResources';
import { qzOutline } from '../../../core/view/qzOutline';
import type { qzStylesheet } from '../../../core/view/qzStylesheet';
import { Graph } from '../../graph';
import { Editor } from '../Editor';
import { parsePng } from '../Editor/png';
import { ERROR_TIMEOUT } from '../errorCodes';
import { EditorUi } from './EditorUi';

/** Says whether an answer still counts. `clear` also ends the waiting. */
interface Timeout {
  clear(): boolean;
  isAlive(): boolean;
}

interface TimeoutError {
  code: string;
  message: string;
  retry: () => void;
}

const adaptedColors = [
  'fontColor',
  'fillColor',
  'gradientColor',
  'strokeColor',
  'imageBorder',
  'imageBackground',
  'labelBorderColor',
  'swimlaneFillColor',
  'labelBackgroundColor',
];

/** A canvas that turns light colours dark and keeps their hue. */
function createInvertingContext(): CanvasRenderingContext2D {
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = 1;
  const context = canvas.getContext('2d', { willReadFrequently: true })!;
  context.filter = 'invert(100%) hue-rotate(180deg)';
  return context;
}

const services = feature<EditorUi>()({
  createDiv(className: string): HTMLElement {
    const element = document.createElement('div');
    element.className = className;
    return element;
  },

  createSidebarContainer(): HTMLElement {
    return this.createDiv('geSidebarContainer');
  },

  /** A graph off the screen, whose container the caller adds to the page and removes again. */
  createTemporaryGraph(stylesheet: qzStylesheet): Graph {
    return Graph.createOffscreenGraph(stylesheet);
  },

  /** Adds a labelled checkbox and returns it. */
  addCheckbox(
    container: HTMLElement,
    text: string,
    checked = false,
    disabled = false,
    noBreak = false,
  ): HTMLInputElement {
    const label = document.createElement('label');
    label.className = 'geCheckbox';
    label.classList.toggle('geInline', noBreak);
    const input = document.createElement('input');
    input.type = 'checkbox';
    input.checked = checked;
    input.disabled = disabled;
    label.append(input, text);
    container.append(label);
    return input;
  },

  /** Opens an address in a new window; on the desktop, in the system's browser. */
  openLink(url: string, target?: string | null, allowOpener = false): Window | null {
    return this.editor.graph.openLink(url, target, allowOpener);
  },

  /** Runs `fn` and shows its error, or hands it to `handler`. */
  tryAndHandle(fn: () => void, handler?: ((error: unknown) => void) | null): void {
    try {
      fn();
    } catch (error) {
      if (handler) handler(error);
      else this.handleError(error);
    }
  },

  createOutline(_wnd?: unknown): qzOutline {
    const outline = new qzOutline(this.editor.graph);
    const update = (): void => outline.update(false);
    window.addEventListener('resize', update);
    this.destroyFunctions?.push(() => window.removeEventListener('resize', update));
    return outline;
  },

  /** A sign that opens an address, or explains something in another way. */
  createHelpIcon(help: string | (() => void)): HTMLElement {
    const button = document.createElement('button');
    button.type = 'button';
    button.ariaLabel = qzResources.get('help');
    this.makeHelpSign(button, help);
    return button;
  },

  makeHelpSign(sign: HTMLElement, help: string | (() => void)): void {
    sign.className = 'geHelpIcon';
    sign.title = qzResources.get('help');
    const image = document.createElement('img');
    image.className = 'geAdaptiveAsset';
    image.src = Editor.helpImage;
    image.alt = '';
    sign.append(image);
    sign.addEventListener('click', event => {
      this.hideCurrentMenu();
      if (typeof help === 'string') this.openLink(help);
      else help();
      event.preventDefault();
      event.stopPropagation();
    });
  },

  /**
   * Watches over work that answers later: `fn` starts it. The answer counts while `clear()` of the handle gives true;
   * after `timeout` milliseconds, or when `fn` throws, `error` is called instead.
   */
  createTimeout(
    timeout?: number | null,
    fn?: ((handle: Timeout) => void) | null,
    error?: ((error: any) => void) | null,
  ): Timeout {
    let isAccepting = true;
    const fail = (cause?: unknown): void => {
      if (!handle.clear()) return;
      isAccepting = false;
      const late: TimeoutError = {
        code: ERROR_TIMEOUT,
        message: qzResources.get('timeout'),
        retry: () => this.createTimeout(timeout, fn, error),
      };
      if (error) error(cause ?? late);
      else this.handleError(cause ?? late);
    };
    const timer = window.setTimeout(fail, timeout ?? this.timeout);
    const handle: Timeout = {
      clear: () => {
        window.clearTimeout(timer);
        return isAccepting;
      },
      isAlive: () => isAccepting,
    };
    if (fn) this.tryAndHandle(() => fn(handle), fail);
    return handle;
  },

  /** Inverts the colours of cells, so that a diagram for a light page can be read on a dark one, and back. */
  convertDarkModeColors(cells?: qzCell[] | null, keys: string[] = adaptedColors): void {
    const { graph } = this.editor;
    const context = createInvertingContext();
    const inverted = new Map<string, string>();
    const invert = (color: string): string => {
      if (!inverted.has(color)) inverted.set(color, Graph.invertColor(color, context));
      return inverted.get(color)!;
    };
    transaction(graph.model, () => {
      for (const cell of cells ?? graph.getSelectionCells()) {
        if (!graph.model.isVertex(cell) && !graph.model.isEdge(cell)) continue;
        // The style is read as it is stored: in the one that is shown, the colours of the theme already have values.
        const style = graph.getCellStyle(cell, false);
        for (const key of keys) {
          const color = String(style[key] ?? '');
          if (color.startsWith('#')) graph.setCellStyles(key, invert(color), [cell]);
        }
      }
    });
  },
});

type Services = typeof services;
declare module './EditorUi' {
  interface EditorUi extends Services {
    /** Milliseconds that requests may take. */
    timeout: number;
  }
}
extend(EditorUi, services);
EditorUi.prototype.timeout = 25_000;

EditorUi.parsePng = parsePng;
EditorUi.removeChildNodes = node => node.replaceChildren();

declare module './EditorUi' {
  namespace EditorUi {
    let parsePng: typeof import('../Editor/png').parsePng;
    let removeChildNodes: (node: ParentNode) => void;
  }
}
