import { EditorUi } from '../../../editor/ui/EditorUi/EditorUi';
import { GivenUp } from '../../../editor/ui/LongWork';
import { encodeDrawing } from '../drawings';
import { unwrapMermaid } from './declarations';
import { drawFlowchart } from './flowchart';

/** The diagram that a Mermaid text describes: shapes where that is possible, else a picture that keeps the text. */
async function drawMermaid(this: EditorUi, data: string): Promise<string> {
  // Both ways below work on the unwrapped text, and it is this text that the picture stores.
  const text = unwrapMermaid(this, data);
  try {
    return encodeDrawing(this, await drawFlowchart(this, text));
  } catch (error) {
    // Work that was given up must not go on as a picture; any other error only means that shapes
    // can't be made.
    if (error instanceof GivenUp) throw error;
  }
  const config = EditorUi.defaultMermaidConfig;
  // No handler for parse errors is given, so these reach `reject` as well.
  return new Promise((resolve, reject) =>
    this.generateMermaidImage(
      text,
      config,
      (image, width, height) => resolve(this.createMermaidXml(text, config, image, width, height)),
      reject,
    ),
  );
}

declare module '../../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi {
    drawMermaid: typeof drawMermaid;
  }
}
EditorUi.prototype.drawMermaid = drawMermaid;
