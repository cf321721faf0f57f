import { qzEdgeHandler } from '../../core/handler/qzEdgeHandler';
import type { CellHandler } from '../../core/handler/qzSelectionCellsHandler';
import type { qzShape } from '../../core/shape/qzShape';
import { qzPoint } from '../../core/util/qzPoint';
import { qzResources } from '../../core/util/qzResources';
import type { EditorUi } from './EditorUi/EditorUi';

/** Further than what still counts as a click. */
const DETOUR = 50;

/** A handle of the selected cell that arrow keys drag, such as a waypoint or the end of a line. */
export class HeldHandle {
  private shape: qzShape | null = null;

  constructor(private readonly ui: EditorUi) {}

  /** Handles are made anew whenever something else happens to the cell. */
  isHeld(): boolean {
    return this.shape?.node?.isConnected === true;
  }

  /** Where the view shows what the handle stands for. */
  getPlace(): qzPoint | null {
    return this.isHeld() ? this.findPlace(this.shape!) : null;
  }

  /** Handles at the ends of lines lie beside these. */
  private findPlace(shape: qzShape): qzPoint {
    const handler = this.findHandler();
    if (handler instanceof qzEdgeHandler) {
      const points = handler.state.absolutePoints!;
      if (shape === handler.bends?.[0]) return points[0]!;
      if (shape === handler.bends?.at(-1)) return points.at(-1)!;
    }
    return new qzPoint(shape.bounds!.getCenterX(), shape.bounds!.getCenterY());
  }

  release(): void {
    this.hold(null);
  }

  /** Goes to the next handle, and after the last one back to the first. */
  next(): void {
    const handles = this.findHandles();
    if (handles.length === 0) return;
    const index = (handles.indexOf(this.shape!) + 1) % handles.length;
    this.hold(handles[index]);
    this.ui.announce(qzResources.get('heldHandle', [index + 1, handles.length]));
  }

  /** Does what the mouse would do, so that all that handles are for follows. Without the grid, a step is one unit. */
  drag(dx: number, dy: number, isOnGrid: boolean): void {
    const { graph } = this.ui.editor;
    const start = this.getPlace();
    if (!start) return;
    const { left, top } = graph.container!.getBoundingClientRect();
    const { scrollLeft, scrollTop } = graph.container!;
    const step = (isOnGrid ? graph.gridSize : 1) * graph.view.scale;
    const end = new qzPoint(start.x + dx * step, start.y + dy * step);
    const fire = (type: string, { x, y }: qzPoint, target: Element | null): void => {
      const place = { clientX: left + x - scrollLeft, clientY: top + y - scrollTop, altKey: !isOnGrid };
      const init = { ...place, bubbles: true, cancelable: true, pointerType: 'mouse', isPrimary: true };
      const buttons = type === 'pointerup' ? 0 : 1;
      (target ?? graph.container!).dispatchEvent(new PointerEvent(type, { ...init, pointerId: 1, buttons }));
    };
    fire('pointerdown', start, this.shape!.node);
    fire('pointermove', new qzPoint(end.x + DETOUR, end.y + DETOUR), null);
    const below = document.elementFromPoint(left + end.x - scrollLeft, top + end.y - scrollTop);
    const target = graph.container!.contains(below) ? below : null;
    fire('pointermove', end, target);
    fire('pointerup', end, target);
    const distance = (shape: qzShape): number => {
      const { x, y } = this.findPlace(shape);
      return Math.hypot(x - end.x, y - end.y);
    };
    this.hold(this.findHandles().sort((a, b) => distance(a) - distance(b))[0] ?? null);
    this.tellPlace();
  }

  private tellPlace(): void {
    const place = this.getPlace();
    if (!place) return;
    const { scale, translate } = this.ui.editor.graph.view;
    const [x, y] = [place.x / scale - translate.x, place.y / scale - translate.y];
    this.ui.announce(qzResources.get('cellPlace', [Math.round(x), Math.round(y)]));
  }

  private hold(shape: qzShape | null): void {
    this.shape?.node?.classList.remove('geHeldHandle');
    this.shape = shape;
    shape?.node.classList.add('geHeldHandle');
  }

  private findHandler(): CellHandler | null {
    const { graph } = this.ui.editor;
    const cell = graph.getSelectionCount() === 1 ? graph.getSelectionCell() : null;
    return cell && (graph.selectionCellsHandler.getHandler(cell) ?? null);
  }

  /** Those of a line from its beginning to its end. Keys resize and turn other cells anyway. */
  private findHandles(): qzShape[] {
    const handler = this.findHandler();
    if (!handler) return [];
    const custom = (handler.customHandles ?? []).map(handle => handle?.shape);
    const isEdge = handler instanceof qzEdgeHandler;
    const bends = isEdge ? (handler.bends ?? []).flatMap((bend, i) => [bend, handler.virtualBends?.[i]]) : [];
    const label = isEdge && this.ui.editor.graph.getLabel(handler.state.cell) ? handler.labelShape : null;
    return [...bends, label, ...custom].filter(shape => !!shape?.node?.isConnected && shape.visible) as qzShape[];
  }
}
