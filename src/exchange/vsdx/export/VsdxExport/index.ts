import './elements';
import './parts';
import './pages';
import './shapes';
import './edges';
import './cellData';
import './ownRows';

export { VsdxExport } from './VsdxExport';
