import '../app/start/startParameters';
import '../editor/settings';
import { keepMessages } from '../app/start/earlyMessages';
import { fetchTexts } from '../app/start/textsFile';

/**
 * What the window waits for comes first. Then its scripts run and build it in one go: browsers keep in compiled form
 * what a script has used by the time it has run. So this one uses no other script than those above.
 */
if (urlParams.embed === '1') keepMessages();
try {
  await fetchTexts();
  await (qzIsElectron ? import('./editor/onDesktop') : import('./editor/inBrowser'));
} catch (error) {
  // There are no texts and no dialogs to tell it with: the page has the words.
  document.querySelector('.geLoadFailure')?.removeAttribute('hidden');
  throw error;
}
