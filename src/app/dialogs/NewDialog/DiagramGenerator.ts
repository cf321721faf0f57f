/*
 * Sends the user's description to a text service, turns the Mermaid text that comes back into
 * diagram XML, and passes it on as an entry like those of the templates. The start callback runs
 * when a request goes out, and finish runs when its diagram is ready, provided the element is
 * still in the page. While a request runs, the field and the button are locked. A flowchart
 * becomes editable shapes if it can be converted; otherwise the drawn image is used.
 */
import type { qzCell } from '../../../core/model/qzCell';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import { createDialogButton } from '../../../editor/ui/dialogParts';
import { Editor } from '../../../editor/ui/Editor';
import { EditorUi } from '../../../editor/ui/EditorUi';
import { Spinner } from '../../../editor/ui/Spinner';
import type { App } from '../../App/App';
import type { TemplateEntry } from './templateIndex';

/** From the corner of the page. */
const MARGIN = 40;

/** Lets the user describe a diagram in words. A service draws it, and it can then be chosen like any template. */
export class DiagramGenerator {
  readonly element = document.createElement('div');
  private readonly prompt = document.createElement('textarea');
  private readonly button: HTMLButtonElement;
  private readonly spinner = new Spinner(0);

  constructor(
    private readonly app: App,
    private readonly start: () => void,
    private readonly finish: (entry: TemplateEntry, xml: string) => void,
    /** Chooses the latest diagram again, and gives its description; null before the first one. */
    private readonly returnToLatest: () => string | null,
  ) {
    const { element, prompt } = this;
    element.className = 'geDiagramGenerator';
    prompt.rows = 3;
    prompt.placeholder = prompt.ariaLabel = qzResources.get('describeYourDiagram');
    this.button = createDialogButton(qzResources.get('generate'), () => this.generate());
    prompt.addEventListener('keydown', event => {
      // Enter alone still starts a new line in the description; with Ctrl or Cmd it sends it.
      if (event.key !== 'Enter' || !(event.ctrlKey || event.metaKey)) return;
      event.preventDefault();
      this.generate();
    });
    const help = document.createElement('p');
    help.className = 'geDialogHint';
    help.textContent = qzResources.get('describingHelp');
    element.append(prompt, help, this.button);
  }

  focus(): void {
    this.prompt.focus();
  }

  private generate(): void {
    const { app, button, element, prompt, spinner } = this;
    const description = prompt.value.trim();
    if (!description) {
      // An empty field asks for no new diagram but goes back to the latest one and its
      // description, or stays empty if there is none.
      prompt.value = this.returnToLatest() ?? '';
      return;
    }
    // A read-only field still gets key events, so the shortcut can lead here during a request. The
    // disabled button alone would not hold that back.
    if (!spinner.spin(element)) return;
    this.start();
    button.disabled = prompt.readOnly = true;
    // Unlocks the controls in any case, and tells whether the element is still in the page. If it
    // isn't, both the diagram and the error are dropped.
    const stop = (): boolean => {
      spinner.stop();
      button.disabled = prompt.readOnly = false;
      // The user may have gone on to something else.
      return element.isConnected;
    };
    const request =
      `Write a detailed and complex MermaidJS declaration for "${description}" using correct MermaidJS syntax and do ` +
      'not provide additional text in your response.';
    app.generateOpenAiMermaidDiagram(
      request,
      (text, image, width, height) => {
        const show = (xml: string): void => {
          // Keeps what follows the first comma and puts a uniform prefix before it: "x,AAAA" gives
          // "AAAA". Without a comma indexOf is -1, so the slice starts at 0 and takes the whole
          // text.
          const imgUrl = `data:image/svg+xml;base64,${image.slice(image.indexOf(',') + 1)}`;
          // The controls are unlocked only here, after the conversion, so no second request can
          // start while the shapes are still being made.
          if (stop()) this.finish({ url: '', title: description, imgUrl }, xml);
        };
        const finishShapes = (cells: qzCell[]): void => {
          // Moves the shapes off the edge: one at 0,0 comes to 40,40. Cells without a geometry are
          // skipped.
          for (const { geometry } of cells) geometry?.translate(MARGIN, MARGIN);
          show(qzUtils.getXml(app.editor.graph.encodeCells(cells)));
        };
        const config = EditorUi.defaultMermaidConfig;
        // Only flowcharts can become shapes.
        const finishPicture = (): void => show(app.createMermaidXml(text, config, image, width, height, description));
        // One of the two callbacks completes the request: the first with the converted cells, the
        // second with the image the service's text was drawn as.
        app.convertFlowchart(text, finishShapes, finishPicture);
      },
      error => {
        if (!stop()) return;
        // The dialog shows that it is at work again.
        if ((error as { retry?: unknown } | null)?.retry) Editor.addRetryToError(error, () => this.generate());
        app.handleError(error);
      },
    );
  }
}
