import './access';
import './files';
import './saving';
import './pickers';

export { HoldbayClient } from './HoldbayClient';
