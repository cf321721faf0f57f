import { wrap } from '../../core/compose';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi';
import { Menus } from '../../editor/ui/Menus';

const MENU_KEYS_WIDTH = 900;

wrap(
  EditorUi.prototype,
  'layOutBars',
  previous =>
    function () {
      if (!this.themeParts) return previous.call(this);
      const { wrapper } = this.themeParts;
      if (Editor.currentTheme !== 'sketch') return wrapper.offsetHeight;
      // The boxes lie on the canvas, beside its rulers.
      const { x, y } = this.getDiagramContainerOffset();
      wrapper.style.inset = `${y}px 0 0 ${x}px`;
      return 0;
    },
);

declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi {
    /** Width of the browser's window before its last change; null before the first one. */
    lastWindowWidth: number | null;
  }
}
EditorUi.prototype.lastWindowWidth = null;

wrap(
  EditorUi.prototype,
  'windowResized',
  previous =>
    function () {
      if (Editor.currentTheme === 'simple') {
        const { lastWindowWidth: last } = this;
        const isSmall = window.innerWidth < Editor.smallScreenWidth;
        if (last !== null && last < Editor.smallScreenWidth !== isSmall) this.toggleFormatPanel(!isSmall);
        this.lastWindowWidth = window.innerWidth;
      }
      previous.call(this);
    },
);

Menus.prototype.isShowZoomItems = () => Editor.currentTheme === 'simple';

/** Narrow windows have no room for the column of keys in menus. */
wrap(
  Menus.prototype,
  'addShortcut',
  previous =>
    function (item, action, asTooltip) {
      const isNarrow = Editor.currentTheme === 'min' && window.innerWidth < MENU_KEYS_WIDTH;
      previous.call(this, item, action, asTooltip || isNarrow);
    },
);
