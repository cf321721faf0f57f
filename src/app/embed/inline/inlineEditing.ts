import { extend, feature, wrap } from '../../../core/compose';
import { qzEventObject } from '../../../core/util/qzEventObject';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { defineActions } from '../../../editor/ui/Actions/defineActions';
import { Editor } from '../../../editor/ui/Editor';
import { EditorUi } from '../../../editor/ui/EditorUi';

/** What the host adds to the diagram that is to be edited, or sends by itself when its window has changed. */
interface InlineRequest {
  /** Where the picture of the diagram is, as the editor's page sees it. */
  rect?: { x: number; y: number; width: number; height: number };
  maxFitScale?: number | null;
  border?: number;
  /** Comes back with the result. */
  point?: unknown;
  background?: string | null;
  /** The visible part of the page. */
  viewport?: EditorUi['embedViewport'];
  fullscreen?: boolean;
}

const GAP = 14;
const DEFAULT_RECT = { x: 80, y: 80, width: 600, height: 400 };

const inlineEditing = feature<EditorUi>()({
  initializeInlineEmbedMode(): void {
    this.inlineResizers = [];
    this.createInlineResizers();
    this.ruler?.destroy();
    Object.assign(this.diagramContainer.style, { bottom: '', right: '' });
    this.placeInline({});
  },

  /** Puts the canvas over the picture, with the diagram as it was there. */
  placeInline(request: InlineRequest): void {
    const { diagramContainer: canvas, formatWindow } = this;
    const { rect = DEFAULT_RECT, border = 0, viewport = null } = request;
    this.embedViewport = viewport;
    this.fireEvent(new qzEventObject('resize'));
    this.embedExitPoint = request.point ?? null;
    this.embedExportBackground = request.background ?? null;
    this.embedExportBorder = border;
    const size = this.limitInlineSize(rect.width, rect.height);
    Object.assign(canvas.style, { left: `${rect.x}px`, top: `${rect.y}px`, ...size });
    this.inlineSizeChanged();
    // Beside the canvas, as far as there is room
    formatWindow?.window.setLocation(canvas.offsetLeft + canvas.offsetWidth + GAP, canvas.offsetTop);
    if (!this.getCurrentFile()) return;
    this.setPageVisible(false);
    this.fitInline(request.maxFitScale ?? 1, border);
    setTimeout(() => {
      if (!this.editor) return;
      this.fireEvent(new qzEventObject('editInlineStart', 'data', [request]));
      this.editor.graph.container?.focus({ preventScroll: true });
    }, 10);
  },

  /** Shows the whole diagram, in the middle and not larger than the scale. */
  fitInline(largestScale: number, border: number): void {
    const { graph } = this.editor;
    const { scale, translate } = graph.view;
    const { clientWidth, clientHeight } = this.diagramContainer;
    const bounds = graph.getGraphBounds();
    const area = new qzRectangle(
      bounds.x / scale - translate.x,
      bounds.y / scale - translate.y,
      bounds.width / scale,
      bounds.height / scale,
    );
    const room = [clientWidth, clientHeight].map(length => (length - 2 * border) / largestScale);
    area.x -= Math.max(0, room[0] - area.width) / 2;
    area.y -= Math.max(0, room[1] - area.height) / 2;
    area.width = Math.max(area.width, room[0]);
    area.height = Math.max(area.height, room[1]);
    graph.fitWindow(area, 2 * border);
  },

  /** The host has given the editor the whole window, or taken that back. */
  applyInlineFullscreen(value: boolean): void {
    Editor.inlineFullscreen = value;
    this.refresh();
    const position = this.diagramContainer.getAttribute('data-scrollState');
    if (position) this.restoreScrollState(JSON.parse(position));
  },
});

type InlineEditing = typeof inlineEditing;
declare module '../../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends InlineEditing {}
}
extend(EditorUi, inlineEditing);

defineActions(({ ui }) => ({
  fullscreen: {
    isSelected: () => Editor.inlineFullscreen,
    run: () => ui.setInlineFullscreen(!Editor.inlineFullscreen),
  },
}));

EditorUi.prototype.leaveCanvas = function () {
  this.actions.get('exit')?.funct();
};

wrap(
  EditorUi.prototype,
  'initializeEmbedMode',
  previous =>
    function () {
      this.initializeInlineEmbedMode();
      previous.call(this);
    },
);

wrap(
  EditorUi.prototype,
  'handleHostMessage',
  previous =>
    function (message, event, callback) {
      const request = message as InlineRequest & { action?: string };
      if (request.action === 'resize') {
        if (request.viewport) this.embedViewport = request.viewport;
        if (request.fullscreen !== undefined) this.applyInlineFullscreen(request.fullscreen);
        this.fireEvent(new qzEventObject('resize'));
        return;
      }
      previous.call(this, message, event, callback);
      if (request.action === 'load') this.placeInline(request);
    },
);

wrap(
  EditorUi.prototype,
  'sendEmbeddedSvgExport',
  previous =>
    function (noExit) {
      previous.call(this, noExit);
      if (noExit) return;
      Editor.inlineFullscreen = false;
      delete this.diagramContainer.dataset.bounds;
    },
);
