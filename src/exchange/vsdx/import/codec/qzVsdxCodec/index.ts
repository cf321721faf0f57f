import './vertices';
import './pageLayers';
import './edges';
import './lineMembers';
import './lanes';
import './ownCells';
import './cellData';
import './scaling';
import './pictures';
import './emptyCells';

export { type Done, type Fail, qzVsdxCodec } from './qzVsdxCodec';
