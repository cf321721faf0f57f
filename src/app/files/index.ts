/** The documents and libraries that can be open, a class for each place where they are kept. */

import '../formats';
import '../storage/database';
import './documentComments';
import './otherWindows';
import './timeSince';

export { CorvaneFile } from './CorvaneFile';
export { DesktopLibrary } from './DesktopLibrary';
export { EmbedFile } from './EmbedFile';
export { LocalFile } from './LocalFile';
export { LocalLibrary } from './LocalLibrary';
export { RemoteFile } from './RemoteFile';
export { RemoteLibrary } from './RemoteLibrary';
export { StorageFile } from './StorageFile';
export { StorageLibrary } from './StorageLibrary';
export { UrlLibrary } from './UrlLibrary';
