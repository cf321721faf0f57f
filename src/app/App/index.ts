import '../formats';
import '../files';
import '../storage/database';
import './openDocument';
import './recentFiles';
import './storageModes';
import './starting';
import './drafts';
import './creating';
import './libraries';
import './saving';
import './picking';
import './templates';
import './windowServices';
import './applicationActions';

export { App } from './App';
