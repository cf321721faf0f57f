/** Palettes for special fields, in the order in which the sidebar shows them. They load once the window stands. */
import './uml25';
import './sysml';
import './infographic';
import './mockups';
import './android';
import './gmdl';
import './electrical';
import './pid';
import './fluidPower';
import './floorplan';
import './cabinets';
import './rack';
import './aws';
import './microsoft';
