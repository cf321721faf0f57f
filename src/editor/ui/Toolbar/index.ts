import './items';
import './textItems';

export { Toolbar, type ToolbarItem } from './Toolbar';
