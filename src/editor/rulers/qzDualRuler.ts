import { qzEvent } from '../../core/util/qzEvent';
import type { qzRectangle } from '../../core/util/qzRectangle';
import { qzResources } from '../../core/util/qzResources';
import type { EditorUi } from '../ui/EditorUi';
import { qzRuler, type RulerStyle } from './qzRuler';

const units = ['points', 'inches', 'millimeters', 'meters'];

/** Rulers along the top and the left side of the canvas. They belong to their window from the start to `destroy`. */
export class qzDualRuler {
  ui: EditorUi;
  vRuler: qzRuler;
  hRuler: qzRuler;
  /** A menu was open when the pointer went down. */
  private isMenuOpen = false;
  /** Comes before the listener that closes open menus. */
  private pressListener = (): void => {
    this.isMenuOpen = this.ui.currentMenu !== null;
  };

  constructor(editorUi: EditorUi, unit?: number) {
    this.ui = editorUi;
    editorUi.ruler = this;
    this.vRuler = new qzRuler(editorUi, unit, true);
    this.hRuler = new qzRuler(editorUi, unit, false, true);
    window.addEventListener('pointerdown', this.pressListener, true);
    for (const ruler of [this.hRuler, this.vRuler]) this.installMenu(ruler.container);
  }

  private forBoth(work: (ruler: qzRuler) => void): void {
    work(this.vRuler);
    work(this.hRuler);
  }

  updateStyle(): void {
    this.forBoth(ruler => ruler.updateStyle());
    this.forBoth(ruler => ruler.drawRuler());
  }

  setUnit(unit: number): void {
    this.forBoth(ruler => ruler.setUnit(unit));
  }

  setStyle(newStyle: RulerStyle): void {
    this.forBoth(ruler => ruler.setStyle(newStyle));
  }

  /** Follows the canvas when the window is laid out anew. */
  place(): void {
    this.forBoth(ruler => ruler.place());
  }

  showExtent(bounds: qzRectangle | null): void {
    this.forBoth(ruler => ruler.showExtent(bounds));
  }

  /** The context menu, or a tap, changes the unit. A tap while a menu is open only closes that. */
  private installMenu(element: HTMLElement): void {
    qzEvent.disableContextMenu(element);
    // The menu is named after it, and not after the numbers on it
    element.ariaLabel = qzResources.get('units');
    const open = (event: PointerEvent): void => {
      const { graph } = this.ui.editor;
      const isTouch = qzEvent.isTouchEvent(event);
      if (!graph.isEnabled() || graph.isMouseDown || !(isTouch || qzEvent.isPopupTrigger(event))) return;
      if (isTouch && this.isMenuOpen) {
        graph.popupMenuHandler.hideMenu();
        this.ui.hideCurrentMenu();
      } else {
        const x = qzEvent.getClientX(event);
        const y = qzEvent.getClientY(event);
        const addUnits = (menu: any, parent: any): void => this.ui.menus.addMenuItems(menu, units, parent);
        this.ui.showPopupMenu(addUnits, x, y, event, element);
      }
      qzEvent.consume(event);
    };
    qzEvent.addGestureListeners(element, event => qzEvent.consume(event), null, open);
  }

  destroy(): void {
    window.removeEventListener('pointerdown', this.pressListener, true);
    this.forBoth(ruler => ruler.destroy());
    if (this.ui.ruler === this) this.ui.ruler = null;
  }
}
