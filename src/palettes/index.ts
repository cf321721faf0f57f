/** The palettes, in the order in which the sidebar shows them. */
import './general';
import './misc';
import './advanced';
import './basic';
import './arrows';
import './flowchart';
import './uml';
import './bpmn';
import './er';
import './dataFlow';
import './c4';
import './clipart';
