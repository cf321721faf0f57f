/** The palettes in the order in which the sidebar and the choice of libraries show them. */

// Those that a new user has
import './general';
import './misc';
import './advanced';
import './basic';
import './arrows';
import './flowchart';
import './uml';

// Software
import './uml25';
import './sysml';
import './archimate';
import './c4';
import './er';
import './dataFlow';
import './messaging';
import './mockups';
import './bootstrap';
import './gmdl';
import './android';
import './ios';
import './atlassian';

// Networks
import './networks';
import './rack';
import './networks/office';

// Cloud services
import './aws';
import './microsoft';
import './google';
import './ibm';
import './sap';
import './salesforce';
import './veeam';
import './networks/kubernetes';
import './networks/validatedDesign';

// Engineering
import './electrical';
import './cabinets';
import './pid';
import './fluidPower';
import './floorplan';

// Business
import './bpmn';
import './leanMapping';

// Pictures
import './infographic';
import './clipart';
import './pictograms';
