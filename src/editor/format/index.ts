import { EditorUi } from '../ui/EditorUi';
import '../dialogs/ColorDialog';
import { markerImages } from '../ui/markerImages';
import { Format } from './Format';
import './panelSettings';

/** The pictures of line ends are also found on the class, where plug-ins look for them. */
Object.defineProperties(Format, Object.getOwnPropertyDescriptors(markerImages));

EditorUi.prototype.createFormat = function (container) {
  return new Format(this, container);
};

export { BaseFormatPanel } from './BaseFormatPanel';
export { Format } from './Format';
export { StyleFormatPanel } from './StyleFormatPanel';
