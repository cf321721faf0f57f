// The desktop replaces how files are opened and saved before the application starts.
import { prepareDesktop } from '../../desktop/window/start';
import { startEditor } from './startEditor';

const plugins = prepareDesktop();
if (plugins) await plugins;
await startEditor();
