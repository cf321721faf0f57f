import { extend, feature } from '../../core/compose';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { beginPatiently, type StepwiseWork, workPatiently } from '../../editor/ui/workOnCells';
import type { CorvaneFile } from '../files/CorvaneFile';
import { isVeryLarge } from '../formats/plainDocument';
import { forgetPrepared, prepareDocument } from '../formats/prepareDocument';

/** Opens a document in steps. Until the last one, the window shows and has what it had before. */
class Opening implements StepwiseWork {
  readonly endsWithPage = true;
  /** Gives back what was taken for the document, such as its draft, when it isn't opened after all. */
  release = (): void => {};
  /** The page's address when it began: the browser tells late of changes. */
  readonly address = location.hash;
  private readonly former: CorvaneFile | null;
  private readonly steps: Generator<number, void>;
  private isOver = false;

  constructor(
    private readonly ui: EditorUi,
    data: string,
    private readonly show: () => void,
    private readonly onGivenUp: () => void,
  ) {
    this.former = ui.getCurrentFile();
    this.steps = prepareDocument(ui, data);
  }

  advance(): number | null {
    if (this.isOver) return null;
    const share = this.prepare();
    if (this.ui.getCurrentFile() !== this.former) this.giveWay();
    else if (share === null) this.end(this.show);
    else return share;
    return null;
  }

  private prepare(): number | null {
    try {
      return this.steps.next().value ?? null;
    } catch (error) {
      // Whoever shows the document tells what is wrong with it
      EditorUi.debug('Opening', error);
      return null;
    }
  }

  finish(): void {
    while (this.advance() !== null);
  }

  takeBack(): void {
    this.release();
    this.end(this.onGivenUp);
  }

  /** Something else has been opened meanwhile, or shall be: that is what the user wants by now. */
  giveWay(): void {
    this.end(this.release);
  }

  private end(goOn: () => void): void {
    const { ui } = this;
    this.isOver = true;
    ui.opening = null;
    // What comes next may need it
    ui.spinner.stop();
    ui.tryAndHandle(goOn);
    forgetPrepared(ui);
  }
}

const preparing = feature<EditorUi>()({
  /**
   * Goes on with `show`, which is to open the file. Of a very large one, the busy indicator tells how far that is, and the
   * user can give it up: then the window has what it had before, and `onGivenUp` says what else follows from that.
   */
  prepareFile(file: CorvaneFile, show: () => void, onGivenUp: () => void = () => {}): void {
    this.finishOpening();
    const data = file.getData() ?? '';
    if (isVeryLarge(data) && beginPatiently(this, 'loading')) {
      this.opening = new Opening(this, data, show, onGivenUp);
      void workPatiently(this, this.opening);
    } else show();
  },

  /** Shows a document that is being opened at once. Call before another one is opened, or asked about. */
  finishOpening(): void {
    this.opening?.finish();
  },
});

type Preparing = typeof preparing;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends Preparing {
    opening?: Opening | null;
  }
}
extend(EditorUi, preparing);
