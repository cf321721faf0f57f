/*
 * Builds the controls for lines: colour, pattern and width for all selections, and shape, route
 * and end markers when nothing but edges is selected. The menus share one pattern: find the choice
 * that the selection agrees with, show it on a button or a dash if cells differ, and fill the menu
 * from the tables in lineChoices with that choice marked. Entries change the cells through the
 * menus of the editor, which get style keys and values as two parallel lists.
 */
import { extend, feature } from '../../../core/compose';
import type { StyleMap } from '../../../core/types';
import { qzConstants } from '../../../core/util/qzConstants';
import type { qzPopupMenu } from '../../../core/util/qzPopupMenu';
import { qzResources } from '../../../core/util/qzResources';
import type { PresentChoice } from '../BaseFormatPanel';
import { isMixed } from '../mixedValues';
import { translateName } from '../translatedNames';
import { edgeRoutes, findChoice, type LineChoice, lineShapes, markers, patterns } from './lineChoices';
import { StyleFormatPanel } from './StyleFormatPanel';

/** Edges of these shapes have no ends to choose. */
const withoutMarkers = ['arrow', 'link'];

const getTooltip = ({ label, number }: LineChoice): string => qzResources.get(label) + (number ? ` (${number})` : '');

/** The name of a choice for those who don't see its picture. */
const getFullName = (choice: LineChoice): string =>
  choice.fullName ? qzResources.get(choice.fullName) : getTooltip(choice);

/**
 * An unknown marker is named like the first entry, 'None'. Whether it is filled is told just for
 * markers that come both ways: 'oval' is named as filled or empty, 'cross' by its plain name.
 */
function getMarkerName(marker: string, isFilled: boolean): string {
  const [, name, fills] = markers.find(([other]) => other === marker) ?? markers[0];
  const translated = translateName(name);
  return fills.length > 1 ? qzResources.get(isFilled ? 'filledMarker' : 'emptyMarker', [translated]) : translated;
}

/** Stands for a choice in which the selected cells differ. */
function createDash(): PresentChoice {
  const symbol = document.createElement('div');
  symbol.textContent = '—';
  return { symbol, name: qzResources.get('mixedValues') };
}

/** A piece of line with a pattern. */
function createLineSample({ dashed, dashPattern }: StyleMap, width: number): HTMLElement {
  const sample = document.createElement('div');
  sample.className = 'geLineSample';
  // A dashed line without a pattern of its own is drawn as '3 3'. The style may hold 1 as number
  // or string, hence the conversion.
  const dashes = String(dashed ?? 0) === '1' ? String(dashPattern ?? '3 3') : 'none';
  // Long dashes must come twice to be told from a short line.
  const thickness = width > 50 ? 1.5 : 1;
  // Dashes grow with the thickness of the line: at a width of 75, '8 8' becomes '12 12', at 33 it
  // stays. 'none' has no digits and passes unchanged.
  const scaled = dashes.replace(/\d+/g, length => String(Number(length) * thickness));
  sample.innerHTML =
    `<svg width="${width}" height="10"><path d="M0 5h${width}" stroke="currentColor" ` +
    `stroke-width="${thickness}"/></svg>`;
  // The pattern can come from the style of a cell, so it is set as an attribute instead of being
  // put into the markup above, where a quote in it would end the attribute.
  sample.querySelector('path')!.setAttribute('stroke-dasharray', scaled);
  return sample;
}

const stroke = feature<StyleFormatPanel>()({
  addStroke(container: HTMLElement): HTMLElement {
    const { style, image, vertices, edges } = this.selection;
    const isPicture = image && style.shape === 'image';
    const key = isPicture ? qzConstants.STYLE_IMAGE_BORDER : qzConstants.STYLE_STROKECOLOR;
    const { shapeForegroundColor } = this.editorUi.editor.graph;
    const label = qzResources.get('line');
    container.append(this.createCellColorOption(label, key, 'default', null, null, shapeForegroundColor));

    const row = this.createRow();
    const onlyEdges = edges.length > 0 && vertices.length === 0;
    // Three menus share the row with the width field here, so the samples are narrower than in a
    // row with one menu.
    if (onlyEdges) row.append(this.createLineShapeMenu(), this.createEdgeStyleMenu(), this.createPatternMenu(33));
    else row.append(this.createPatternMenu(75));
    this.addStyleField(row, {
      key: qzConstants.STYLE_STROKEWIDTH,
      label: qzResources.get('lineWidth'),
      defaultValue: 1,
      isLength: true,
      width: onlyEdges ? 46 : 52,
    });
    container.append(row);
    if (onlyEdges && !withoutMarkers.includes(style.shape)) {
      container.append(this.createRow(this.createMarkerMenu('start'), this.createMarkerMenu('end')));
    }
    return container;
  },

  createPatternMenu(width: number): HTMLElement {
    const { menus } = this.editorUi;
    const { style } = this.selection;
    // Either key is enough to make the pattern mixed: two dashed lines with different dashes have
    // no choice in common.
    const mixed = isMixed(this.editorUi, 'dashed', 0) || isMixed(this.editorUi, 'dashPattern');
    const chosen = mixed ? null : findChoice(patterns, style, ['dashed', 'dashPattern']);
    const fill = (menu: qzPopupMenu): void => {
      for (const choice of patterns) {
        // Both lists come from the same object, so key and value stay at the same index. Nulls are
        // passed on too, as they clear what an earlier choice has set.
        const [keys, values] = [Object.keys(choice.style), Object.values(choice.style)];
        const item = menus.styleChange(menu, getTooltip(choice), keys, values, null, null, null, null, true);
        item.cells[0].append(createLineSample(choice.style, width));
        menus.showPresent(menu, item, choice === chosen);
      }
    };
    const present = chosen ? { symbol: createLineSample(style, width), name: getFullName(chosen) } : createDash();
    return this.createDropDown(qzResources.get('linePattern'), present, fill);
  },

  createLineShapeMenu(): HTMLElement {
    const { menus } = this.editorUi;
    // The entry 'line' stands for a missing shape key. An edge with the shape 'connector' agrees
    // with no entry, and findChoice then falls back on the first, which is 'line' again.
    const chosen = this.findPresentChoice(lineShapes, ['shape']);
    const fill = (menu: qzPopupMenu): void => {
      for (const choice of lineShapes) {
        const [keys, values] = [Object.keys(choice.style), Object.values(choice.style)];
        const sprite = `geSprite geSprite-${choice.sprite}`;
        const item = menus.styleChange(menu, getTooltip(choice), keys, values, sprite, null, null, null, true);
        menus.showPresent(menu, item, choice === chosen);
      }
    };
    return this.createDropDown(qzResources.get('connection'), this.showChoice(chosen), fill);
  },

  /** What the selected edges have in common. */
  findPresentChoice(choices: LineChoice[], keys: string[]): LineChoice | null {
    // Compares choices, not styles: an edge with curved '0' and one without the key both give
    // 'orthogonal' and so agree. The comparison by identity works because findChoice returns the
    // entries of the list themselves. Without any looks, the result is undefined, which showChoice
    // treats like null.
    const [first, ...others] = Array.from(this.selection.looks.values(), style => findChoice(choices, style, keys));
    return others.some(choice => choice !== first) ? null : first;
  },

  /** The picture of a choice, or of none. */
  showChoice(choice: LineChoice | null): PresentChoice {
    if (!choice) return createDash();
    return { symbol: this.createSymbol(`geSprite-${choice.sprite}`), name: getFullName(choice) };
  },

  createEdgeStyleMenu(): HTMLElement {
    const { menus } = this.editorUi;
    const { style } = this.selection;
    // These are the keys by which routes differ. A route that doesn't name elbow, such as
    // 'orthogonal', accepts whatever value the edge has there.
    const chosen = this.findPresentChoice(edgeRoutes, ['edgeStyle', 'elbow', 'curved', qzConstants.STYLE_NOEDGESTYLE]);
    const fill = (menu: qzPopupMenu): void => {
      if (style.shape === 'arrow') return;
      for (const choice of edgeRoutes) {
        // Curves are offered for plain connectors alone, not for edges drawn as 'link' or
        // 'flexArrow'.
        if (choice.label === 'curved' && style.shape !== 'connector') continue;
        const [keys, values] = [Object.keys(choice.style), Object.values(choice.style)];
        const sprite = `geSprite geSprite-${choice.sprite}`;
        const item = menus.edgeStyleChange(menu, getTooltip(choice), keys, values, sprite, null, true);
        // The two isometric routes have the same tooltip, so the full name is what tells them
        // apart without the picture.
        item.ariaLabel = getFullName(choice);
        menus.showPresent(menu, item, choice === chosen);
      }
    };
    const button = this.createDropDown(qzResources.get('waypoints'), this.showChoice(chosen), fill);
    button.disabled = style.shape === 'arrow';
    return button;
  },

  /** The end of the line at one side. Broad arrows only have a head or none. */
  createMarkerMenu(side: 'start' | 'end'): HTMLElement {
    const ui = this.editorUi;
    const { style } = this.selection;
    const [arrowKey, fillKey] = [`${side}Arrow`, `${side}Fill`];
    const isBroad = style.shape === 'flexArrow';

    const [present, presentFill] = [style[arrowKey] ?? 'none', String(style[fillKey] ?? '1')];
    // Says whether the present marker comes both filled and empty. For one that doesn't, the fill
    // key has no meaning, and differences in it are ignored: edges that all have 'open' aren't
    // mixed, whatever their fill keys say.
    const canDiffer = markers.some(([other, , fills]) => present === other && fills.length > 1);
    const isDifferent = isMixed(ui, arrowKey, 'none') || (canDiffer && isMixed(ui, fillKey, '1'));
    const fill = (menu: qzPopupMenu): void => {
      menu.div.classList.add('geGridMenu');
      for (const [marker, , fills] of markers) {
        // Leaves 'none' and 'block' for broad arrows, with one entry for each, since the loop
        // below then runs for '1' alone.
        if (isBroad && marker !== 'none' && marker !== 'block') continue;
        for (const isFilled of isBroad ? ['1'] : fills) {
          const values = [marker, isFilled];
          const name = getMarkerName(marker, isFilled === '1');
          const item = ui.menus.edgeStyleChange(menu, name, [arrowKey, fillKey], values);
          const picture = document.createElement('div');
          ui.updateCssForMarker(picture, side, style.shape, marker, isFilled);
          item.cells[0].append(picture);
          // A missing fill key counts as '1', but the entry for 'open' has '0'. Comparing the fill
          // for markers that come one way would leave such an entry unmarked.
          const isPresent = !isDifferent && marker === present && (!canDiffer || isFilled === presentFill);
          ui.menus.showPresent(menu, item, isPresent);
        }
      }
    };
    const shown = isDifferent
      ? createDash()
      : { symbol: document.createElement('div'), name: getMarkerName(present, presentFill === '1') };
    // Draws the marker into the empty element made above; a dash already has its text and is left
    // alone.
    if (!isDifferent) ui.updateCssForMarker(shown.symbol, side, style.shape, style[arrowKey], presentFill);
    const button = this.createDropDown(qzResources.get(side === 'start' ? 'lineStart' : 'lineEnd'), shown, fill);
    button.classList.add('geMarkerMenu');
    return button;
  },
});

type Stroke = typeof stroke;
declare module './StyleFormatPanel' {
  interface StyleFormatPanel extends Stroke {}
}
extend(StyleFormatPanel, stroke);
