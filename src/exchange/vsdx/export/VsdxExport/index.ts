import './elements';
import './parts';
import './pages';
import './shapes';
import './edges';
import './cellData';

export { VsdxExport } from './VsdxExport';
