import { qzResources } from '../../../core/util/qzResources';
import type { App } from '../../App';
import { MODE_GOOGLE } from '../../files/modes';
import { offerText } from '../offerText';

/** A library in a storage that can tell the address at which everybody reads it. */
export interface SharedLibrary {
  getPublicUrl(use: (url: string | null) => void): void;
  getMode(): string;
  share(): void;
}

/** Parameters of this window that are not for others. */
const ownParameters = ['create', 'title', 'mode', 'url', 'drive', 'splash', 'state', 'clibs', 'ui'];

function showLink(app: App, url: string): void {
  const search = app.getSearch(ownParameters);
  const link = `${location.origin}/${search}${search ? '&' : '?'}splash=0&clibs=U${encodeURIComponent(url)}`;
  offerText(app, qzResources.get('share'), link);
}

/** Shows a link that opens the editor with the library. */
export function shareLibrary(app: App, file: SharedLibrary): void {
  app.getPublicUrl(file, url => {
    const message = qzResources.get('diagramIsNotPublic');
    if (url) showLink(app, url);
    else if (file.getMode() !== MODE_GOOGLE) app.handleError({ message });
    else {
      app.openErrorDialog({
        title: qzResources.get('error'),
        message,
        main: { label: qzResources.get('share'), action: () => file.share() },
        primary: { label: qzResources.get('ok') },
      });
    }
  });
}
