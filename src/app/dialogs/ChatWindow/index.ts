import '../../start/endpoints';
import { Editor } from '../../../editor/ui/Editor';

export { ChatWindow } from './ChatWindow';

declare module '../../../editor/ui/Editor/Editor' {
  namespace Editor {
    /** The model that answers in the chat. */
    let gptModel: string | undefined;
  }
}
// This loads when the chat is first opened: a plug-in may have named another one.
Editor.gptModel ??= CHAT_MODEL;
