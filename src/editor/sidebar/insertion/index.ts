/** How shapes of the sidebar get into the diagram. */

import './dropping';
import './connecting';
import './dragging';
import './clicking';
