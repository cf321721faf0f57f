import { fromBase64 } from '../../core/io/base64';
import { installPolicy } from './contentPolicy';
import './bridge';

/**
 * Converts VSDX packages for the main process, which opens the import page off the screen. Every "import" brings a
 * package in Base64 and is answered by "import-success" with the text of the diagram file, or by "import-error".
 */
export function serveImports(convert: (file: Blob) => Promise<string>): void {
  installPolicy({ 'frame-src': "'none'", 'child-src': "'self'" });
  desktop.registerMsgListener('import', async (content: string) => {
    try {
      const file = new Blob([fromBase64(content)], { type: 'application/octet-stream' });
      desktop.sendMessage('import-success', await convert(file));
    } catch (error) {
      console.error(error);
      desktop.sendMessage('import-error');
    }
  });
  desktop.sendMessage('app-load-finished');
}
