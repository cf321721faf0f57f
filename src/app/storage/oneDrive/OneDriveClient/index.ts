import './signIn';
import './requests';
import './files';
import './saving';
import './pickers';

export { OneDriveClient } from './OneDriveClient';
