import './openLibraries';
import './scratchpad';
import './remoteLibraries';
import './canvasDrops';
