/** Shape libraries that the user opens, makes, fills and shares. */

import './openLibraries';
import './scratchpad';
import './sharedLibraries';
import './remoteLibraries';
import './canvasDrops';
import './itemDrops';
import './librarySearch';
