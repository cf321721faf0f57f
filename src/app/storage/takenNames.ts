import { qzResources } from '../../core/util/qzResources';
import type { App } from '../App/App';

/**
 * Tells the user that another file has the name already. Resolves with whether that file may be replaced, which
 * `askReplace` lets the user decide.
 */
export function reportTakenName(ui: App, title: string, askReplace: boolean): Promise<boolean> {
  const resume = ui.spinner.pause();
  return new Promise(resolve => {
    const answer = (mayReplace: boolean) => (): void => {
      resume();
      resolve(mayReplace);
    };
    if (askReplace) {
      const label = qzResources.get('replace');
      ui.ask(qzResources.get('replaceIt', [title]), {
        ok: answer(true),
        cancel: answer(false),
        okLabel: label,
        closable: false,
        isRisky: true,
      });
    } else {
      const [error, message, ok] = ['error', 'fileExists', 'ok'].map(key => qzResources.get(key));
      ui.showError(error, message, ok, answer(false));
    }
  });
}
