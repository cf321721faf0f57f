import './accounts';
import './signIn';
import './files';
import './saving';
import './pickers';
import './sharing';

export { DriveClient, type DriveRequest } from './DriveClient';
