/*
 * Holds up the start of the editor until its host has answered a request for a configuration,
 * which is then applied before the settings are loaded. There is no time limit: the promise stays
 * pending while no such answer comes.
 */
import { Editor } from '../../editor/ui/Editor';
import '../start/configuration';
import { getEarlyMessages } from '../start/earlyMessages';
import { qzSettings } from '../start/qzSettings';
import { hostChannel } from './hostChannel';

/** Asks the page that holds the editor for a configuration, and waits for it. */
export function receiveConfiguration(): Promise<void> {
  return new Promise(resolve => {
    const answer = (event: MessageEvent): boolean => {
      if (!hostChannel.accept(event)) return false;
      try {
        const message = JSON.parse(event.data);
        if (message?.action !== 'configure') return false;
        window.removeEventListener('message', answer);
        Editor.configure(message.config);
        qzSettings.load();
        if (message.colorSchemeMeta) {
          const meta = document.createElement('meta');
          Object.assign(meta, { name: 'color-scheme', content: 'dark light' });
          document.head.append(meta);
        }
        resolve();
        return true;
      } catch (error) {
        console.error(`Error in configure message: ${error}`, event.data);
        return false;
      }
    };
    // Listening begins before the request goes out, so that no answer is missed. Messages that
    // came even earlier are tried last, up to the first one that `answer` takes.
    window.addEventListener('message', answer);
    hostChannel.send({ event: 'configure' });
    getEarlyMessages().some(answer);
  });
}
