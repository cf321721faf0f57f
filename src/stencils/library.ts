/** Families for special fields. The editor loads them once its window stands, or earlier for a document that needs one. */
import './android';
import './archimate';
import './bootstrap';
import './cabinets';
import './eip';
import './electrical';
import './emoji';
import './floorplan';
import './gmdl';
import './infographic';
import './lean';
import './mockup';
import './pid';
import './rack';
import './sysml';
import './vendors';
