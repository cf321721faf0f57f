import './openLibraries';
import './scratchpad';
import './canvasDrops';
