import './hovering';
import './placing';
import './pressing';

export { HoverIcons } from './HoverIcons';
