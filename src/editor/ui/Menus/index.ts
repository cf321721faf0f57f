export { Menu, type MenuFunction } from './Menu';
export { Menus } from './Menus';
