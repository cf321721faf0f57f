import { EditorUi } from '../../../editor/ui/EditorUi/EditorUi';
import { encodeDrawing } from '../drawings';
import { unwrapMermaid } from './declarations';

/** The diagram that a Mermaid text describes: shapes where that is possible, else a picture that keeps the text. */
function drawMermaid(this: EditorUi, data: string): Promise<string> {
  const text = unwrapMermaid(this, data);
  const config = EditorUi.defaultMermaidConfig;
  return new Promise((resolve, reject) => {
    const drawPicture = (): void =>
      this.generateMermaidImage(
        text,
        config,
        (image, width, height) => resolve(this.createMermaidXml(text, config, image, width, height)),
        reject,
      );
    this.convertFlowchart(text, cells => resolve(encodeDrawing(this, cells)), drawPicture);
  });
}

declare module '../../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi {
    drawMermaid: typeof drawMermaid;
  }
}
EditorUi.prototype.drawMermaid = drawMermaid;
