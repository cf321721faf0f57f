import { extend, feature } from '../../../core/compose';
import { qzEventObject } from '../../../core/util/qzEventObject';
import type { qzImage } from '../../../core/util/qzImage';
import type { qzRectangle } from '../../../core/util/qzRectangle';
import { isDarkLook } from '../../graph/styles/readableColors';
import { EditorUi } from './EditorUi';

/** What lies behind the diagram. These set a value and tell about it; `ChangePageSetup` does so undoably. */
const pageSetup = feature<EditorUi>()({
  /** Shows the pages, unless `ignorePageVisible`. */
  setPageFormat(value: qzRectangle, ignorePageVisible = urlParams.sketch === '1'): void {
    const { graph } = this.editor;
    graph.pageFormat = value;
    if (!ignorePageVisible) {
      if (graph.pageVisible) this.showPageChange();
      else this.actions.get('pageView')?.funct();
    }
    this.fireEvent(new qzEventObject('pageFormatChanged'));
  },

  setPageScale(value: number): void {
    this.editor.graph.pageScale = value;
    this.showPageChange();
    this.fireEvent(new qzEventObject('pageScaleChanged'));
  },

  setBackgroundColor(value: string | null): void {
    const { graph } = this.editor;
    graph.background = value;
    graph.view.validateBackground();
    // In a dark window, texts take another colour on a light page
    if (isDarkLook(graph)) graph.refreshLook();
    this.fireEvent(new qzEventObject('backgroundColorChanged'));
  },

  setBackgroundImage(image: qzImage | null): void {
    const { graph } = this.editor;
    graph.setBackgroundImage(image);
    graph.view.validateBackgroundImage();
    this.fireEvent(new qzEventObject('backgroundImageChanged'));
  },

  setGridColor(value: string): void {
    const { view } = this.editor.graph;
    view.gridColor = value;
    view.validateBackground();
    this.fireEvent(new qzEventObject('gridColorChanged'));
  },

  /** Containers can be folded; their icons come and go with it. */
  setFoldingEnabled(value: boolean): void {
    const { graph } = this.editor;
    graph.foldingEnabled = value;
    graph.view.revalidate();
    this.fireEvent(new qzEventObject('foldingEnabledChanged'));
  },

  showPageChange(): void {
    const { graph } = this.editor;
    graph.view.validateBackground();
    graph.sizeDidChange();
  },
});

type PageSetup = typeof pageSetup;
declare module './EditorUi' {
  interface EditorUi extends PageSetup {}
}
extend(EditorUi, pageSetup);
