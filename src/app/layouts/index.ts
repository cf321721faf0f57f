/** Layouts beyond those of the core: lists that users write, and one that needs a library of its own. */
import './customLayouts';
import './forceLayout';
import './layoutMenu';
