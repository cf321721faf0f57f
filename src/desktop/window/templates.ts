import { App } from '../../app/App';
import { toFilename } from '../../app/files/writtenContent';
import { hasFile } from '../../app/menus/situation';
import { wrap } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { defineActions } from '../../editor/ui/Actions/defineActions';
import { requestSync } from './bridge';
import { explainReadFault, explainWriteFault } from './fileFaults';
import { readLatest } from './readGraphFile';

/** The path on disk behind an address such as "file:///home/me/plan.xml". */
const toPath = (address: string): string => decodeURIComponent(new URL(address).pathname).replace(/^\/(?=[a-z]:)/i, '');

/** The user's own templates lie on disk, where pages can't read. */
wrap(
  App.prototype,
  'loadTemplate',
  previous =>
    async function (url, onload, onerror, ...options) {
      if (!url.startsWith('file://')) {
        await previous.call(this, url, onload, onerror, ...options);
        return;
      }
      try {
        onload((await readLatest(this, toPath(url))).data);
      } catch (error) {
        const message = explainReadFault(error);
        // Without an explanation, the caller gets the error as it came.
        onerror(message ? { message } : error);
      }
    },
);

defineActions(({ ui }) => ({
  /** Offers the document among the templates for new ones. */
  'saveAsTemplates...': {
    isAvailable: hasFile,
    run: async () => {
      try {
        // This must come before the text of the file is taken, or what is still being typed would
        // be left out.
        ui.applyTypedText();
        const title = toFilename(`${ui.getBaseFilename(true)}.xml`);
        const dialogTitle = qzResources.get('saveAsTemplates');
        await requestSync({
          action: 'showSaveDialogTemplate',
          data: ui.getFileText({ form: 'xml' }),
          title,
          dialogTitle,
        });
      } catch (error) {
        ui.handleError(explainWriteFault(error));
      }
    },
  },
}));
