import './drawnImages';
import './formulas';
import './images';
import './rules';
import './text';

export { qzVsdxCanvas2D } from './qzVsdxCanvas2D';
