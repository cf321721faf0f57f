/*
 * Gives EditorUi its dialogs for pictures, links and the background by setting methods on its
 * prototype, so importing this module is enough to have them. Each method builds its dialog, opens
 * the container and calls init last, when the dialog is already on show. Results go to the
 * caller's function; for the background, a built-in one can take its place.
 */
import type { qzImage } from '../../core/util/qzImage';
import { Graph } from '../../editor/graph';
import { ChangePageSetup } from '../../editor/ui/ChangePageSetup';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import type { App } from '../App/App';
import { type ApplyBackground, BackgroundImageDialog } from './BackgroundImageDialog';
import { ImageDialog } from './ImageDialog';
import { LinkDialog } from './LinkDialog';

/** Pictures and links are chosen from files, pages and storages too, not only by their addresses. */

EditorUi.prototype.showImageDialog = function (
  title,
  value,
  fn,
  ignoreExisting,
  convertDataUri,
  withCrop,
  initialClipPath,
) {
  const dialog = new ImageDialog(this, title, value, fn, ignoreExisting, convertDataUri, withCrop, initialClipPath);
  this.openDialog(dialog.container, { width: Graph.fileSupport ? 480 : 360 });
  dialog.init();
};

EditorUi.prototype.showLinkDialog = function (value, buttonLabel, fn, showNewWindowOption, linkTarget) {
  const dialog = new LinkDialog(this as unknown as App, value, buttonLabel, fn, showNewWindowOption, linkTarget);
  this.openDialog(dialog.container, { width: 440 });
  dialog.init();
};

EditorUi.prototype.showBackgroundImageDialog = function (apply, img, color: string | null = null, showColor = false) {
  // Used when the caller passes no apply. A failed picture leaves the page as it is; otherwise the
  // change is executed by the model. Without showColor the colour is passed as null and marked to
  // be ignored, so that choosing a picture doesn't clear it.
  const change: ApplyBackground = (image, failed, newColor, shadowVisible) => {
    if (failed) return;
    const pageSetup = new ChangePageSetup(this, showColor ? newColor : null, image);
    pageSetup.ignoreColor = !showColor;
    if (showColor && shadowVisible != null) pageSetup.shadowVisible = shadowVisible;
    this.editor.graph.model.execute(pageSetup);
  };
  const dialog = new BackgroundImageDialog(this, apply ?? change, img, color, showColor);
  this.openDialog(dialog.container, { width: 440 });
  dialog.init();
};

declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi {
    showBackgroundImageDialog(
      apply?: ApplyBackground | null,
      img?: qzImage | null,
      color?: string | null,
      showColor?: boolean,
    ): void;
  }
}
