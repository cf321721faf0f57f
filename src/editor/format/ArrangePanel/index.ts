import './commands';
import './geometry';
import './edgeGeometry';
import './alignment';
import './table';

export { ArrangePanel } from './ArrangePanel';
