import { extend, feature, wrap } from '../../../core/compose';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { Editor } from '../../../editor/ui/Editor';
import { EditorUi } from '../../../editor/ui/EditorUi';
import { hostChannel } from '../hostChannel';

/** Room that the page around the canvas keeps, so that the boxes and the resizers can be reached. */
const PAGE_MARGIN = 80;
const GAP = 4;
/** How far the resizers reach into the surroundings of the canvas. */
const RESIZER_SIZE = 10;
const placeNames = ['top', 'left', 'width', 'height'] as const;

/** The place nearest to the wanted one where a box of this length is within the page. */
const keepInside = (start: number, length: number, room: number): number => Math.max(0, Math.min(start, room - length));

const moveTo = (element: HTMLElement, left: number, top: number): void => {
  Object.assign(element.style, { left: `${left}px`, top: `${top}px` });
};

const inlineLayout = feature<EditorUi>()({
  /** A width and a height within the bounds that are set, and within the page. */
  limitInlineSize(width: number, height: number): { width: string; height: string } {
    const { clientWidth, clientHeight } = document.documentElement;
    return {
      width: `${Math.min(Math.max(this.minInlineWidth ?? 0, width), clientWidth - PAGE_MARGIN)}px`,
      height: `${Math.min(Math.max(this.minInlineHeight ?? 0, height), clientHeight - PAGE_MARGIN)}px`,
    };
  },

  /** Places the boxes around the canvas, or on it while it fills the page. */
  inlineSizeChanged(): void {
    const { themeParts, diagramContainer: canvas } = this;
    // The window is still being built.
    if (!themeParts || !this.inlineResizers.length) return;
    const { mainMenu, picker, footer } = themeParts;
    if (Editor.inlineFullscreen) this.fillInlinePage();
    else this.restoreInlinePlace();
    for (const resizer of this.inlineResizers) resizer.hidden = Editor.inlineFullscreen;
    if (Editor.inlineFullscreen) {
      moveTo(mainMenu, 10, 10);
      moveTo(picker, 10, 60);
      moveTo(footer, window.innerWidth - footer.offsetWidth - 12, 10);
      return;
    }
    const { offsetLeft: left, offsetTop: top, offsetWidth: width, offsetHeight: height } = canvas;
    this.placeInlineBoxes(canvas);
    const [bottom, right] = this.inlineResizers;
    moveTo(bottom, left + (width - bottom.offsetWidth) / 2, top + height - bottom.offsetHeight / 2 - 1);
    moveTo(right, left + width - right.offsetWidth / 2 - 1, top + (height - right.offsetHeight) / 2);
  },

  /** The bars go above the canvas and the shapes to the left of it; where the page has no room there, nearby. */
  placeInlineBoxes({ offsetLeft: left, offsetTop: top, offsetWidth: width, offsetHeight: height }: HTMLElement): void {
    const { mainMenu, picker, footer } = this.themeParts!;
    const { clientWidth, clientHeight } = document.documentElement;
    const barHeight = Math.max(mainMenu.offsetHeight, footer.offsetHeight);
    const above = top - mainMenu.offsetHeight - GAP;
    const barTop = above >= 0 ? above : keepInside(top + height + RESIZER_SIZE, barHeight, clientHeight);
    const isBarBelow = barTop > top;
    const before = left - picker.offsetWidth - GAP;
    const after = keepInside(left + width + RESIZER_SIZE, picker.offsetWidth, clientWidth);
    const pickerLeft = before >= 0 ? before : isBarBelow ? left : after;
    const wantedTop = before < 0 && isBarBelow ? barTop + barHeight + GAP : top;
    const pickerTop = keepInside(wantedTop, picker.offsetHeight, clientHeight);

    // Over a narrow canvas, the bars stand side by side and go beyond it.
    const barsWidth = mainMenu.offsetWidth + GAP + footer.offsetWidth;
    let barsLeft = keepInside(left, Math.max(width, barsWidth), clientWidth);
    const isPickerInRow = pickerTop < barTop && barsLeft < left;
    if (isPickerInRow) barsLeft = keepInside(left, barsWidth, pickerLeft - GAP);
    const footerLeft = Math.max(barsLeft + barsWidth, isPickerInRow ? 0 : left + width) - footer.offsetWidth;
    moveTo(mainMenu, barsLeft, barTop);
    moveTo(footer, footerLeft, barTop);
    moveTo(picker, pickerLeft, pickerTop);
  },

  /** Remembers the place in the page in the element itself. */
  fillInlinePage(): void {
    const { diagramContainer: canvas } = this;
    if (canvas.dataset.bounds) return;
    canvas.dataset.bounds = placeNames.map(name => canvas.style[name]).join(' ');
    Object.assign(canvas.style, { inset: '0px', width: '', height: '', backgroundColor: 'var(--ui-field)' });
  },

  restoreInlinePlace(): void {
    const { diagramContainer: canvas } = this;
    const { bounds } = canvas.dataset;
    if (!bounds) return;
    delete canvas.dataset.bounds;
    const [top, left, width, height] = bounds.split(' ');
    const size = this.limitInlineSize(Number.parseFloat(width), Number.parseFloat(height));
    Object.assign(canvas.style, { bottom: '', right: '', top, left, ...size, backgroundColor: 'transparent' });
    hostChannel.send({ event: 'resize', rect: canvas.getBoundingClientRect() });
  },

  /** Asks the page around the editor to give it the whole window, or to take that back. */
  setInlineFullscreen(value: boolean): void {
    if (value === Editor.inlineFullscreen) return;
    const { diagramContainer: canvas } = this;
    canvas.setAttribute('data-scrollState', JSON.stringify(this.saveScrollState()));
    hostChannel.send({ event: 'resize', fullscreen: value, rect: canvas.getBoundingClientRect() });
  },

  /** The handles at the lower and the right edge of the canvas. */
  createInlineResizers(): void {
    const create = (className: string, getSize: (event: PointerEvent, area: DOMRect) => [number, number]): void => {
      const resizer = this.createDiv(`geInlineResizer ${className}`);
      resizer.addEventListener('pointerdown', event => {
        resizer.setPointerCapture(event.pointerId);
        event.preventDefault();
      });
      resizer.addEventListener('pointermove', event => {
        if (!resizer.hasPointerCapture(event.pointerId)) return;
        const area = this.diagramContainer.getBoundingClientRect();
        Object.assign(this.diagramContainer.style, this.limitInlineSize(...getSize(event, area)));
        this.inlineSizeChanged();
      });
      resizer.addEventListener('pointerup', () => this.editor.graph.sizeDidChange());
      this.container.append(resizer);
      this.inlineResizers.push(resizer);
    };
    create('', ({ clientY }, { width, top }) => [width, clientY - top]);
    create('geSideways', ({ clientX }, { height, left }) => [clientX - left, height]);
  },
});

type InlineLayout = typeof inlineLayout;
declare module '../../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends InlineLayout {
    minInlineWidth: number | null;
    minInlineHeight: number | null;
    inlineResizers: HTMLElement[];
  }
}
declare module '../../../editor/ui/Editor/Editor' {
  namespace Editor {
    /** The editor inside a page fills it for a while. */
    let inlineFullscreen: boolean;
  }
}
extend(EditorUi, inlineLayout);
Object.assign(EditorUi.prototype, { minInlineWidth: null, minInlineHeight: null, inlineResizers: [] });
Editor.inlineFullscreen = false;

/** The canvas has the place that the host gives it. */
EditorUi.prototype.refresh = function (sizeDidChange = true) {
  this.inlineSizeChanged();
  if (sizeDidChange) this.editor.graph.sizeDidChange();
};

/** The host lets an editor that fills the page be seen as a whole. */
wrap(
  EditorUi.prototype,
  'getVisibleArea',
  previous =>
    function () {
      const { clientWidth, clientHeight } = document.documentElement;
      return Editor.inlineFullscreen ? new qzRectangle(0, 0, clientWidth, clientHeight) : previous.call(this);
    },
);
