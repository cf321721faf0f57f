import { wrap } from '../../core/compose';
import { qzPoint } from '../../core/util/qzPoint';
import { qzUtils } from '../../core/util/qzUtils';
import { Sidebar } from '../../editor/sidebar/Sidebar';
import { Editor } from '../../editor/ui/Editor';

wrap(
  Sidebar.prototype,
  'getTooltipOffset',
  previous =>
    function (elt, bounds) {
      const theme: string = Editor.currentTheme;
      const { sketchPickerMenuElt: menu, sidebarWindow } = this.editorUi as any;
      const item = elt as HTMLElement;
      if (!Editor.themes.includes(theme)) return previous.call(this, elt, bounds);

      let offset: qzPoint;
      if (menu?.contains(item)) {
        const parent = item.parentElement!;
        offset = qzUtils.getOffset(item);
        if (theme === 'simple') {
          offset.x += (item.offsetWidth - bounds.width) / 2 - 14;
          offset.y = parent.offsetHeight - 2;
        } else {
          offset.x = parent.offsetLeft + parent.offsetWidth + 2;
          offset.y += (item.offsetHeight - bounds.height) / 2;
        }
      } else if (sidebarWindow) {
        const element: HTMLElement = sidebarWindow.window.div;
        offset = qzUtils.getOffset(element);
        offset.x += element.offsetWidth + 2;
        offset.y += item.offsetTop + (item.offsetHeight - bounds.height) / 2 - (item.offsetParent?.scrollTop ?? 0);
      } else return previous.call(this, elt, bounds);
      return new qzPoint(Math.max(0, offset.x), Math.max(0, offset.y));
    },
);
