import { extend, feature } from '../../../core/compose';
import { createSvgDataUri } from '../../../core/io/svgDataUri';
import { qzImage } from '../../../core/util/qzImage';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../Graph';
import type { BackgroundImage } from '../pages/backgroundImages';

/** Pictures of other pages behind the diagram, in exports that style sheets darken. */
const adaptedBackgrounds = feature<Graph>()({
  /** The same picture with the style sheet of the exported theme instead of its own. */
  adaptBackgroundPage(image: BackgroundImage, theme?: string | null): qzImage {
    if (!image.originalSrc || !Graph.isPageLink(image.originalSrc)) return image;
    try {
      const svg = qzUtils.parseXml(Graph.getSvgFromDataUri(image.src)!);
      const css = Graph.createSvgDarkModeCss();
      [...svg.getElementsByTagName('style')].find(style => style.textContent === css)?.remove();
      if (theme === 'dark' || theme === 'auto') {
        svg.getElementsByTagName('defs')[0].append(Graph.createSvgDarkModeStyle(svg, theme));
      }
      const src = createSvgDataUri(qzUtils.getXml(svg));
      return new qzImage(src, image.width, image.height, image.x, image.y);
    } catch {
      // The page shows as it was rendered.
      return image;
    }
  },
});

type AdaptedBackgrounds = typeof adaptedBackgrounds;
declare module '../Graph' {
  interface Graph extends AdaptedBackgrounds {}
}
extend(Graph, adaptedBackgrounds);
