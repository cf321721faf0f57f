/** Ribbons, callouts and solids for infographics. */
import './ribbons';
import './callouts';
import './solids';
