/*
 * Adds two things to EditorUi: a question with two answers, and small pictures of pages. The
 * question pauses the spinner until it is answered or cancelled; a picture is drawn in a temporary
 * graph that is gone again afterwards.
 */
import { extend, feature } from '../../core/compose';
import { drawPicture } from '../../editor/graph/svg/drawPicture';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { ConfirmDialog } from './ConfirmDialog';

type Callback = (() => void) | null;

/** A question shown in the window; meanwhile the busy indicator makes way. */
EditorUi.prototype.confirm = function (msg, okFn, cancelFn, okLabel, cancelLabel, closable = true, isRisky = false) {
  const resume = this.spinner.pause();
  // Resumes before calling fn, so that fn finds the spinner as it was before the question.
  const answer = (fn?: Callback) => () => {
    resume();
    fn?.();
  };
  const dialog = new ConfirmDialog(this, msg, answer(okFn), answer(cancelFn), okLabel, cancelLabel);
  if (isRisky) dialog.recommendCancelling();
  this.openDialog(dialog.container, {
    width: 360,
    closable,
    // Covers closing without either button, where no answer would resume the spinner.
    onClose: (isCancelled?: boolean) => {
      if (isCancelled) resume();
    },
  });
  dialog.init();
};

const previews = feature<EditorUi>()({
  /** A picture of a page, as large as it fits; null for an empty one. */
  createPreview(page: Element, width: number, height: number): SVGSVGElement | null {
    const graph = this.createTemporaryGraph(this.editor.graph.getStylesheet());
    document.body.append(graph.container!);
    try {
      this.decodeNodeIntoGraph(page, graph);
      const bounds = graph.getGraphBounds();
      if (bounds.width === 0 && bounds.height === 0) return null;
      // Never enlarges: 800 by 200 in a space of 400 by 300 gives min(1, 0.5, 1.5) = 0.5. A side
      // of 0 yields Infinity and so sets no limit.
      const scale = Math.min(1, width / bounds.width, height / bounds.height);
      return drawPicture(graph, { scale, border: 0 });
    } finally {
      // Runs after an early return or an error too, so no graph is left in the page.
      graph.container?.remove();
      graph.destroy();
    }
  },
});

type Previews = typeof previews;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends Previews {}
}
extend(EditorUi, previews);
