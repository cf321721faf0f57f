import { EditorUi } from '../ui/EditorUi';
import { Sidebar } from './Sidebar';

/** Every window with menus has its shapes at the left. */
EditorUi.prototype.createSidebar = function (container) {
  return new Sidebar(this, container);
};
