import { extend, feature } from '../../../core/compose';
import '../../settings';
import { Editor } from '../../ui/Editor';
import { Graph } from '../Graph';

const urlVariables = feature<Graph>()({
  /** Values of placeholders that the page was started with: those for all diagrams and those in its address. */
  updateGlobalUrlVariables(): void {
    this.globalVars = Editor.globalVars;
    const { vars } = urlParams;
    if (vars == null) return;
    this.globalVars = { ...Editor.globalVars };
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
