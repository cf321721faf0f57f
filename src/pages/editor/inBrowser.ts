/*
 * Starts the editor; awaiting it passes failures on to the importing script.
 */
import { startEditor } from './startEditor';

await startEditor();
