/** Events, gateways and activities of business processes. */
import './events';
import './activities';
import './boundaryEvents';
