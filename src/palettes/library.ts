/** Palettes for special fields, in the order in which the sidebar shows them. They load once the window stands. */
import './uml25';
import './sysml';
import './archimate';
import './messaging';
import './infographic';
import './mockups';
import './android';
import './gmdl';
import './electrical';
import './pid';
import './fluidPower';
import './leanMapping';
import './floorplan';
import './cabinets';
import './rack';
import './aws';
import './microsoft';
