/** Events, gateways and activities of business processes. */
import './events';
import './boundaryEvents';
import './activities';
