import './elements';
import './parts';
import './pages';
import './shapes';
import './edges';

export { VsdxExport } from './VsdxExport';
