import { wrap } from '../../core/compose';
import type { Condition, Situation } from '../../editor/ui/Actions/conditions';
import { EditorUi } from '../../editor/ui/EditorUi';
import { isEmbedded } from '../embed/hostChannel';

/** What the open file adds to the conditions of commands. */
interface FileSituation {
  file: any;
  /** The document can be edited. */
  isEditable: boolean;
  /** There is a diagram to look at, from a file or from the page that holds the editor. */
  isOpen: boolean;
  /** Copying, printing and exporting are not allowed, or there is nothing to copy. */
  isRestricted: boolean;
}

declare module '../../editor/ui/Actions/conditions' {
  interface Situation extends FileSituation {}
}

function getFileSituation(file: any, isEnabled: boolean): FileSituation {
  const belongsToPage = isEmbedded && isEnabled;
  return {
    file,
    isEditable: belongsToPage || !!file?.isEditable(),
    isOpen: belongsToPage || !!file,
    isRestricted: (!belongsToPage || urlParams.embedRT === '1') && (!file || file.isRestricted()),
  };
}

wrap(
  EditorUi.prototype,
  'getSituation',
  previous =>
    function (): Situation {
      const situation = previous.call(this);
      return Object.assign(situation, getFileSituation(this.getCurrentFile(), situation.isEnabled));
    },
);

export const hasFile: Condition = ({ file }) => !!file;
