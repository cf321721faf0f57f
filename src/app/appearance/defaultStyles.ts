/*
 * Works out the styles that new cells start with and hands them to the editor's graph.
 * `updateDefaultStyles` copies the defaults of the `Graph` prototype, lays the look of the theme
 * over them and then that of the sketch mode, so the later layer wins where both set a key. Styles
 * and fonts in `Editor.config` switch parts of this off. Theme and mode are read from `Editor` at
 * the time of the call, so it has to run again after either has changed.
 */
import { extend, feature } from '../../core/compose';
import type { StyleMap } from '../../core/types';
import { Graph } from '../../editor/graph';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi';
import { Menus } from '../../editor/ui/Menus';

const HATCH_GAP = '4';

/** How new cells look in the themes that are meant for drawing quickly. */
interface ThemeStyle {
  vertexFontSize: string;
  edgeFontSize: string;
  edge: StyleMap;
}

const themeStyles: Record<string, ThemeStyle> = {
  simple: {
    vertexFontSize: '16',
    edgeFontSize: '12',
    edge: { edgeStyle: 'none', curved: '1', rounded: '0', endSize: '8', startSize: '8' },
  },
  sketch: {
    vertexFontSize: '20',
    edgeFontSize: '16',
    edge: {
      edgeStyle: 'none',
      curved: '1',
      rounded: '0',
      jettySize: 'auto',
      orthogonalLoop: '1',
      endArrow: 'open',
      endSize: '14',
      startSize: '14',
      sourcePerimeterSpacing: '8',
      targetPerimeterSpacing: '8',
    },
  },
};

/** Fonts come from the web only where the user allows that. */
const canLoadSketchFont = (): boolean => urlParams.isGoogleFontsEnabled === '1';

const defaultStyles = feature<EditorUi>()({
  /** Gives new cells the look of the theme and of the sketch mode, unless the configuration sets one. */
  updateDefaultStyles(): void {
    const { graph } = this.editor;
    const { defaultVertexStyle, defaultEdgeStyle, defaultFonts } = Editor.config ?? {};
    // Undefined for a theme without an entry, such as `min`; its cells then differ from the
    // defaults by the sketch mode alone.
    const theme = themeStyles[Editor.currentTheme];
    const { sketchMode, sketchFontFamily: fontFamily, sketchFontSource: fontSource } = Editor;
    // Copying from the prototype, not from the graph's present styles, keeps keys of a former
    // theme such as `curved` from staying behind, and leaves the shared defaults unchanged.
    const vertex = { ...Graph.prototype.defaultVertexStyle };
    const edge = { ...Graph.prototype.defaultEdgeStyle };
    if (theme && !defaultVertexStyle && !defaultEdgeStyle) {
      vertex.fontSize = theme.vertexFontSize;
      edge.fontSize = theme.edgeFontSize;
    }
    // A configured vertex style alone doesn't stop this: edges still get the theme's shape, though
    // not its font size.
    if (theme && !defaultEdgeStyle) Object.assign(edge, theme.edge);
    if (!defaultFonts) {
      const isSketchTheme = Editor.currentTheme === 'sketch';
      const { sketchDefaultCurveFitting: curveFitting, sketchDefaultJiggle: jiggle } = Editor;
      const hasOwnStyle = defaultVertexStyle || defaultEdgeStyle;
      const isWritten = (isSketchTheme || sketchMode) && !hasOwnStyle && canLoadSketchFont();
      const look = {
        ...(isWritten && { fontFamily, fontSource }),
        ...(sketchMode && { sketch: '1', curveFitting, jiggle, hachureGap: HATCH_GAP }),
      };
      Object.assign(vertex, look);
      Object.assign(edge, look);
      const offersFonts = isSketchTheme && canLoadSketchFont();
      // Starting from the prototype's list keeps repeated calls from adding the sketch fonts
      // twice.
      this.menus.defaultFonts = [...Menus.prototype.defaultFonts, ...(offersFonts ? Editor.sketchFonts : [])];
    }
    graph.defaultVertexStyle = vertex;
    graph.defaultEdgeStyle = edge;
    this.clearDefaultStyle();
  },
});

const SKETCH_FONT = 'Architects Daughter';
const fontAddress = Editor.GOOGLE_FONTS + SKETCH_FONT.replace(' ', '+');

const fonts = {
  sketchFontFamily: SKETCH_FONT,
  /** The address in the form that styles hold. */
  sketchFontSource: encodeURIComponent(fontAddress),
  sketchFonts: [{ fontFamily: SKETCH_FONT, fontUrl: fontAddress }],
};

type DefaultStyles = typeof defaultStyles;
type Fonts = typeof fonts;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends DefaultStyles {}
}
declare module '../../editor/ui/Editor/Editor' {
  namespace Editor {
    let sketchFontFamily: Fonts['sketchFontFamily'];
    let sketchFontSource: Fonts['sketchFontSource'];
    let sketchFonts: Fonts['sketchFonts'];
  }
}
extend(EditorUi, defaultStyles);
Object.assign(Editor, fonts);
