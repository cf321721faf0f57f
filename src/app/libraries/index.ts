import './openLibraries';
import './scratchpad';
import './sharedLibraries';
import './remoteLibraries';
import './canvasDrops';
