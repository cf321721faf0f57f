/*
 * Turns the cells, outline and picture of a shape into entries of its styleMap. getStyleFromShape
 * runs the steps in turn: common entries, format, then either picture or outline, then paint, and
 * last the entries that must win over those. The steps hand nothing to each other but share this
 * one map, so a later step may overwrite or delete what an earlier one wrote, and their order
 * matters. The numbers and colours come from the getters that read the shape's cells.
 */
import { extend, feature } from '../../../../../core/compose';
import { lostPicture } from '../../../../../editor/ui/lostPicture';
import { qzVsdxUtils } from '../../qzVsdxUtils';
import { qzVsdxConstants as names } from '../../sheet/qzVsdxConstants';
import { VsdxShape } from './VsdxShape';

/** How far a picture may stand out from its shape without being cut. */
const tolerance = 1;

const styles = feature<VsdxShape>()({
  resolveCommonStyles(): Map<string, string> {
    const background = this.getTextBkgndColor(this.getCellElement(names.TEXT_BKGND));
    if (background && this.getCellValue('TextBkgndTrans') !== '1') {
      this.styleMap.set('labelBackgroundColor', background);
    }
    this.styleMap.set('rounded', this.getRounding() > 0 ? names.TRUE : names.FALSE);
    return this.styleMap;
  },

  /** The whole style of a vertex. Reading its label has already added to it. */
  getStyleFromShape(): Map<string, string> {
    const { styleMap } = this;
    // Must come before setOutline, which takes "rounded" away again for stencils.
    this.resolveCommonStyles();
    this.setFormat();
    if (this.imageData) this.setPicture();
    else this.setOutline();
    this.setPaint();
    // Comes after the paint so that the look of a lost picture replaces colours and shape set
    // above.
    if (this.isPictureLost) for (const [key, value] of Object.entries(lostPicture)) styleMap.set(key, value);
    if (this.rotation) styleMap.set('rotation', String(Math.round(this.rotation * 100) / 100));
    if (this.getCellValue('FlipX') === '1') styleMap.set('flipH', names.TRUE);
    if (this.getCellValue('FlipY') === '1') styleMap.set('flipV', names.TRUE);
    return styleMap;
  },

  setOutline(): void {
    const { styleMap } = this;
    // Without an outline no shape entry is written, and the corner settings are skipped too.
    const xml = this.geomList?.getShapeXML(this);
    if (!xml) return;
    const shape = this.model.getOutlineStyle(xml);
    styleMap.set('shape', shape);
    if (shape.startsWith('stencil(')) styleMap.delete('rounded');
    else if (shape === 'ellipse') styleMap.set('perimeter', 'ellipsePerimeter');
    else if (this.getRounding() > 0) {
      // The rounding is in inches, and arcSize gets twice the radius in pixels: a radius of 5
      // pixels gives 10.
      const radius = this.getRounding() * qzVsdxUtils.conversionFactor;
      styleMap.set('absoluteArcSize', names.TRUE);
      styleMap.set('arcSize', String(Math.round(2 * radius)));
    }
  },

  /** A picture that is larger than its shape is cut later, when it is loaded. */
  setPicture(): void {
    const { iData, iType } = this.imageData!;
    const { x: width, y: height } = this.getDimensions();
    const [imgWidth, imgHeight] = [this.getOwnLength('ImgWidth', width), this.getOwnLength('ImgHeight', height)];
    const [imgOffsetX, imgOffsetY] = [this.getOwnLength('ImgOffsetX'), this.getOwnLength('ImgOffsetY')];
    // In a shape 100 wide, a picture 60 wide at offset 20 ends at 80 and is inside; one 150 wide
    // at offset -25 begins too far left and has to be cut.
    const isInside =
      imgOffsetX >= -tolerance &&
      imgOffsetY >= -tolerance &&
      imgOffsetX + imgWidth <= width + tolerance &&
      imgOffsetY + imgHeight <= height + tolerance;
    // Pictures that leave room around them have other proportions than their shapes.
    const fills = Math.abs(imgWidth - width) <= tolerance && Math.abs(imgHeight - height) <= tolerance;
    this.styleMap.set('shape', 'image');
    this.styleMap.set('imageAspect', isInside && !fills ? names.TRUE : names.FALSE);
    // A picture without width or height can't be cut to measure, so it is used whole even when it
    // lies outside.
    if (isInside || !imgWidth || !imgHeight) this.styleMap.set('image', `data:image/${iType},${iData}`);
    else this.toBeCroppedImg = { iData, iType, imgWidth, imgHeight, imgOffsetX, imgOffsetY, width, height };
  },

  setPaint(): void {
    const { styleMap, geomList } = this;
    const fill = this.imageData || geomList?.isNoFill() ? 'none' : this.getFillColor();
    if (fill && fill !== 'none') {
      styleMap.set('fillColor', fill);
      const gradient = this.getGradient();
      // A gradient towards the fill's own colour would show nothing, so it is left out.
      if (gradient && gradient !== fill) {
        styleMap.set('gradientColor', gradient);
        const direction = this.getGradientDirection();
        if (direction) styleMap.set('gradientDirection', direction);
      }
      this.setOpacity('fillOpacity', 'FillForegndTrans');
    }
    const stroke = geomList?.isNoLine() ? 'none' : this.getStrokeColor();
    if (stroke) styleMap.set('strokeColor', stroke);
    // An empty stroke colour means only that none was found: width and dashes are still written
    // then.
    if (stroke !== 'none') this.setLine();
    if (this.isShadow()) styleMap.set('shadow', names.TRUE);
  },

  /** The looks of lines, which edges and the outlines of vertices share. */
  setLine(): void {
    const { styleMap } = this;
    styleMap.set('strokeWidth', String(Math.round(this.getLineWidth() * 100) / 100));
    this.setOpacity('strokeOpacity', 'LineColorTrans');
    const pattern = this.isDashed() ? this.getDashPattern() : null;
    if (pattern) {
      styleMap.set('dashed', names.TRUE);
      styleMap.set('dashPattern', pattern);
    }
  },

  setOpacity(key: string, cellName: string): void {
    // Rounding comes first, so 99.6 counts as opaque and writes nothing, while a transparency of
    // 0.25 writes 75.
    const opacity = Math.round(this.getOpacity(cellName));
    if (opacity < 100) this.styleMap.set(key, String(opacity));
  },
});

type Styles = typeof styles;
declare module './VsdxShape' {
  interface VsdxShape extends Styles {}
}
extend(VsdxShape, styles);
