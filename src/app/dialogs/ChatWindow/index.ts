import '../../start/endpoints';
import { Editor } from '../../../editor/ui/Editor';

export { ChatWindow } from './ChatWindow';

declare module '../../../editor/ui/Editor/Editor' {
  namespace Editor {
    /** The model that answers in the chat. */
    let gptModel: string;
  }
}
Editor.gptModel = CHAT_MODEL;
