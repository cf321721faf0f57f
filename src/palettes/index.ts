/** The palettes, in the order in which the sidebar shows them. */
import './general';
import './misc';
import './basic';
import './arrows';
import './flowchart';
import './uml';
import './clipart';
