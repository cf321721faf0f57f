import '../app/start/startParameters';
import '../editor/settings';
import { loadTexts } from '../app/start/texts';

/**
 * What the window waits for comes first. Then its scripts run and build it in one go: browsers keep in compiled form
 * what a script has used by the time it has run.
 */
await loadTexts();
await (qzIsElectron ? import('./editor/onDesktop') : import('./editor/inBrowser'));
