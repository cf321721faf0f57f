/** The palettes that a new user has, in the order in which the sidebar shows them. */
import './general';
import './misc';
import './advanced';
import './basic';
import './arrows';
import './flowchart';
import './uml';
