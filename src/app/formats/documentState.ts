/*
 * Wraps three methods of Editor, so that a document's options go through the same calls as its
 * cells. On reading, the model is checked first, then its options are put on the graph, and the
 * wrapped method gets the model last. On writing, the wrapped method makes the element and the
 * options are added to it. Importing the module is enough to put the wrappers in place.
 */
import { wrap } from '../../core/compose';
import { qzCodec } from '../../core/io/qzCodec';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import type { Graph } from '../../editor/graph';
import { Editor } from '../../editor/ui/Editor';
import { createParserError } from '../../editor/ui/Editor/extractModel';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';

/**
 * Options of a document that the application adds to those of the editor: the style sheet, formulas, the background
 * image, the shadow and fonts.
 */

const defaultStyle = 'default-style2';

/**
 * Themes that the graph holds are used without a request; without such a table the style is loaded
 * from a file. A name that isn't in the table leaves the style sheet as it is, but it is still
 * noted and so written back by getGraphXml.
 */
function applyStyle(graph: Graph, name: string): void {
  if (name === graph.currentStyle) return;
  const theme = graph.themes
    ? (graph.themes[name] ?? null)
    : qzUtils.load(`${STYLE_PATH}/${name}.xml`).getDocumentElement();
  if (theme) new qzCodec(theme.ownerDocument).decode(theme, graph.getStylesheet());
  graph.currentStyle = name;
}

/**
 * The parameter of the address switches formulas on whatever the document says.
 */
const isMathOn = (value?: string | null): boolean => urlParams.math === '1' || value === '1';

wrap(
  Editor.prototype,
  'setGraphXml',
  previous =>
    function (node) {
      // Libraries and texts without a model are refused before anything on the graph has changed,
      // and so are parser errors below.
      const model = node && node.nodeName !== 'qzlibrary' ? this.extractGraphModel(node) : null;
      if (!model) throw new Error(qzResources.get('notADiagramFile'));
      const cause = Editor.extractParserError(model, qzResources.get('invalidOrMissingFile'));
      if (cause) {
        EditorUi.debug('Editor.setGraphXml ParserError', node, cause);
        throw createParserError(cause);
      }
      const { graph } = this;
      const { mathEnabled, backgroundImage, shadowVisible, extFonts } = graph.createViewState(model);
      // A missing or empty attribute means the default style, which is why getGraphXml leaves that
      // one out.
      applyStyle(graph, model.getAttribute('style') || defaultStyle);
      graph.mathEnabled = isMathOn(mathEnabled ? '1' : '0');
      graph.setBackgroundImage(backgroundImage);
      graph.setShadowVisible(shadowVisible, false);
      graph.replaceExtFonts(extFonts, false);
      // Comes last, so that style sheet, fonts and formulas are set by the time the editor takes
      // the model.
      previous.call(this, model);
    },
);

wrap(
  Editor.prototype,
  'getGraphXml',
  previous =>
    function (ignoreSelection = true, resolveReferences = false) {
      const { graph } = this;
      const node = previous.call(this, ignoreSelection);
      if (graph.currentStyle && graph.currentStyle !== defaultStyle) node.setAttribute('style', graph.currentStyle);
      graph.saveDocumentOptions(graph, node, resolveReferences);
      return node;
    },
);

wrap(
  Editor.prototype,
  'resetGraph',
  previous =>
    function () {
      // Without a value, just the parameter of the address can switch formulas on, so the last
      // document's setting doesn't carry over.
      this.graph.mathEnabled = isMathOn();
      this.graph.view.x0 = 0;
      this.graph.view.y0 = 0;
      previous.call(this);
    },
);

declare module '../../editor/ui/Editor/Editor' {
  namespace Editor {
    /** New files hold their pages as compressed text. */
    let defaultCompressed: boolean;
  }
  interface Editor {
    getGraphXml(ignoreSelection?: boolean, resolveReferences?: boolean): Element;
  }
}

Editor.defaultCompressed = false;
