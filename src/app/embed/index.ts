/** The editor inside another page, which gives it a diagram and gets it back by messages. */
import './diagramMessages';
import './exportRequests';
import './remoteInvoke';
import './messageHandler';
import './embedMode';
import './actions';
