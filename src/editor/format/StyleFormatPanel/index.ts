import './colorSchemes';
import './svgStyles';
import './fill';
import './stroke';
import './lineJumps';
import './effects';
import './operations';
import './propertyLists';

export { StyleFormatPanel } from './StyleFormatPanel';
