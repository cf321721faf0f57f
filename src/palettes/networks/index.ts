/** Devices of networks, of any maker first. */
import './network';
import './cisco';
import './cisco19';
import './ciscoSafe';
import './alliedTelesis';
import './cumulus';
