import './identity';
import './versions';
import './channel';
import './comments';
import './contents';
import './opening';
import './writing';
import './autosave';
import './drafts';
import './status';
import './outcomes';
import './merging';
import './patching';
import './reloading';
import './conflicts';
import './redirecting';

export { CorvaneFile, type FileStats } from './CorvaneFile';
export type { RestoreRevision, Revision } from './comments';
