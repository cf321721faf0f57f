import { extend, feature } from '../../../core/compose';
import { qzCodec } from '../../../core/io/qzCodec';
import { qzUtils } from '../../../core/util/qzUtils';
import { qzStyleRegistry } from '../../../core/view/qzStyleRegistry';
import { qzStylesheet } from '../../../core/view/qzStylesheet';
import { Graph } from '../Graph';
import { getFolder } from '../pageGlobals';

/** The look that the current theme gives to cells. */
const stylesheets = feature<Graph>()({
  /** Decodes the current theme into the graph's stylesheet, so that graphs that share it follow. */
  loadStylesheet(): void {
    this.decodeTheme(this.stylesheet);
  },

  /** A new stylesheet with the current theme. The colour "default" in it is up to the graph that shows it. */
  getDefaultStylesheet(): qzStylesheet {
    const stylesheet = new qzStylesheet();
    this.decodeTheme(stylesheet);
    return stylesheet;
  },

  decodeTheme(stylesheet: qzStylesheet): void {
    const theme = this.themes ? this.themes[this.defaultThemeName] : this.fetchDefaultTheme();
    if (theme) new qzCodec(theme.ownerDocument).decode(theme, stylesheet);
  },

  /** The theme of an application that comes without built-in ones. */
  fetchDefaultTheme(): Element | null {
    if (!qzStyleRegistry.dynamicLoading) return null;
    try {
      return qzUtils.load(`${getFolder('STYLE_PATH')}/default.xml`).getDocumentElement();
    } catch (error) {
      console.error(error);
      return null;
    }
  },
});

type Stylesheets = typeof stylesheets;
declare module '../Graph' {
  interface Graph extends Stylesheets {}
}
extend(Graph, stylesheets);
