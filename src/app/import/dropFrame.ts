import { extend, feature } from '../../core/compose';
import { qzPopupMenu } from '../../core/util/qzPopupMenu';
import { qzUtils } from '../../core/util/qzUtils';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';

/** How far the frame stays inside of the window's edges, in pixels. */
const inset = 3;

/** What can be opened or inserted. Parts of the window that are only moved within it carry data of their own. */
const openedTypes = ['Files', 'text/uri-list', 'text/html', 'text/plain'];

export const canBeDropped = ({ dataTransfer }: DragEvent): boolean =>
  !!dataTransfer?.types.some(type => openedTypes.includes(type));

const dropFrame = feature<EditorUi>()({
  /** Puts a frame around an element, by default the whole window, and returns it. The caller removes it. */
  highlightElement(elt?: HTMLElement | null): HTMLElement {
    const { body, documentElement } = document;
    const frame = document.createElement('div');
    frame.className = 'geDropFrame';
    const { container } = this.editor.graph;
    const isOnCanvas = !!elt && elt.parentNode === container;
    // As it is seen: a transform moves and enlarges the label that is being edited.
    const box = elt?.getBoundingClientRect() ?? new DOMRect();
    const place = isOnCanvas ? qzUtils.convertPoint(container!, box.left, box.top) : box;
    const [width, height] = elt
      ? [box.width, box.height]
      : [
          (body.clientWidth || documentElement.clientWidth) - inset,
          Math.max(body.clientHeight, documentElement.clientHeight) - inset,
        ];
    Object.assign(frame.style, {
      left: `${place.x}px`,
      top: `${place.y}px`,
      width: `${Math.max(0, width - inset)}px`,
      height: `${Math.max(0, height - inset)}px`,
      zIndex: String(qzPopupMenu.prototype.zIndex + 2),
    });
    (isOnCanvas ? container! : body).append(frame);
    return frame;
  },

  /** Shows where something dragged will go, in place of what was shown before; without an element, nothing. */
  showDropTarget(target: HTMLElement | 'window' | null): void {
    if (this.dropTarget === target) return;
    this.dropFrame?.remove();
    this.dropTarget = target;
    this.dropFrame = target && this.highlightElement(target === 'window' ? null : target);
  },

  /** The pointer has left an element. What it has come to may be shown already. */
  leaveDropTarget(target: HTMLElement | null, { relatedTarget }: DragEvent): void {
    if (this.dropTarget === target && !target?.contains(relatedTarget as Node | null)) this.showDropTarget(null);
  },
});

type DropFrame = typeof dropFrame;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends DropFrame {
    dropTarget: HTMLElement | 'window' | null;
    dropFrame: HTMLElement | null;
  }
}
extend(EditorUi, dropFrame);
Object.assign(EditorUi.prototype, { dropTarget: null, dropFrame: null });
