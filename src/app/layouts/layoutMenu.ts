/*
 * Wraps the filling of the layout menu, so that the added entries follow the existing ones, below
 * a separator.
 */
import { wrap } from '../../core/compose';
import { Menus } from '../../editor/ui/Menus';

wrap(
  Menus.prototype,
  'init',
  previous =>
    function () {
      previous.call(this);
      const layout = this.get('layout')!;
      const fill = layout.funct;
      layout.funct = (menu, parent) => {
        fill.call(layout, menu, parent);
        this.addContents(menu, ['-', 'ravunaLayout', 'customLayout'], parent);
      };
    },
);
