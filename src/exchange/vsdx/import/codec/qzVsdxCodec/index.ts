import './vertices';
import './pageLayers';
import './edges';
import './lineMembers';
import './cellData';
import './scaling';
import './pictures';
import './emptyCells';

export { type Done, type Fail, qzVsdxCodec } from './qzVsdxCodec';
