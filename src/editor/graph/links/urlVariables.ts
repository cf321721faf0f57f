import { extend, feature } from '../../../core/compose';
import { drawingSettings } from '../drawingSettings';
import '../../settings';
import { Graph } from '../Graph';

const urlVariables = feature<Graph>()({
  /** Values of placeholders that the page was started with: those for all diagrams and those in its address. */
  updateGlobalUrlVariables(): void {
    this.globalVars = drawingSettings.globalVars;
    const { vars } = urlParams;
    if (vars == null) return;
    this.globalVars = { ...drawingSettings.globalVars };
    try {
      Object.assign(this.globalVars, JSON.parse(decodeURIComponent(vars)));
    } catch (error) {
      console.error(`Error in vars URL parameter: ${error}`);
    }
  },
});

type UrlVariables = typeof urlVariables;
declare module '../Graph' {
  interface Graph extends UrlVariables {}
}
extend(Graph, urlVariables);
