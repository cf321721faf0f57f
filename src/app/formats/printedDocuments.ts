import { wrap } from '../../core/compose';
import { qzClient } from '../../core/util/qzClient';
import { qzPrintPreview } from '../../core/view/qzPrintPreview';
import { Graph } from '../../editor/graph';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi';

/** Text inside a style element: nothing in it may end the element. */
const toStyleText = (css: string): string => css.replace(/<\/style/gi, '<\\/style');

/** Prints with the fonts of the editor and of the document. */
wrap(
  qzPrintPreview.prototype,
  'writeHead',
  previous =>
    function (doc, css) {
      previous.call(this, doc, css);
      const addStyle = (text: string): void => doc.writeln(`<style type="text/css">${toStyleText(text)}</style>`);
      // Formulas would come out bold in PDF files.
      if (qzClient.IS_GC) addStyle('@media print { mjx-container svg { shape-rendering: crispEdges; } }');
      const { fontCss } = Editor.prototype;
      if (fontCss) addStyle(fontCss);
      for (const { name, url } of (this.graph as Graph).getCustomFonts?.() ?? []) {
        const element = Graph.createFontElement(name, url);
        if (element instanceof HTMLLinkElement) qzClient.link('stylesheet', element.href, doc);
        else addStyle(element.textContent ?? '');
      }
    },
);

/** The picture behind the diagram needs nothing else, and is no place for links. */
wrap(
  qzPrintPreview.prototype,
  'drawBackgroundImage',
  previous =>
    function (image) {
      previous.call(this, image);
      if (!image.node) return;
      (EditorUi.prototype as { embedSvgImages?(root: Element): void }).embedSvgImages?.(image.node);
      (this.graph as Graph).disableSvgLinks?.(image.node);
    },
);
