import './items';
import './styleItems';
import './colors';
import './tablePicker';
import './mainMenus';
import './arrangingMenus';
import './textMenus';
import './fontMenu';
import './contextMenu';

export { Menu, type MenuFunction } from './Menu';
export { Menus } from './Menus';
