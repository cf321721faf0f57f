/*
 * Builds the controls for fill, pattern, gradient and gradient direction, and keeps them
 * consistent with each other. The fill decides whether patterns and gradient are shown, and the
 * gradient decides whether its direction is. Patterns and gradients mostly exclude each other:
 * choosing one removes the style key of the other. The choices are written to the selected cells
 * through changeStyles.
 */
import { extend, feature } from '../../../core/compose';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import { parseColor } from '../../../core/util/utils/parseColor';
import { isDrawnDark } from '../../graph/styles/looks';
import { Editor } from '../../ui/Editor';
import { changeStyles } from '../../ui/styleChanges';
import { isMixed, showMixedChoice } from '../mixedValues';
import { translateChoices } from '../translatedNames';
import { StyleFormatPanel } from './StyleFormatPanel';

const { DIRECTION_NORTH, DIRECTION_EAST, DIRECTION_SOUTH, DIRECTION_WEST, DIRECTION_RADIAL } = qzConstants;

const gradientDirections = [DIRECTION_SOUTH, DIRECTION_NORTH, DIRECTION_EAST, DIRECTION_WEST, DIRECTION_RADIAL];

/** Labels are readable on it both in dark windows and on white paper, where shapes of the usual fill change theirs. */
const MIDDLE_GRAY = '#808080';

/** A shade of a colour that is different enough to be seen, and on which labels stay readable. */
function getShade(color: string): string {
  // Drops the alpha part, and takes a colour that can't be parsed for white.
  const rgb = parseColor(color)?.slice(0, 3) ?? [255, 255, 255];
  // Bright colours move a quarter of the way to black, others a quarter of the way to white. For
  // #d9e7fb the parts add up to 699, so 217, 231, 251 become 163, 173, 188; black becomes 64, 64,
  // 64.
  const end = rgb.reduce((sum, part) => sum + part) > 380 ? 0 : 255;
  const shade = rgb.map(part => Math.round(part + (end - part) / 4));
  return qzUtils.rgba2hex(`rgb(${shade})`)!;
}

const fill = feature<StyleFormatPanel>()({
  addFill(container: HTMLElement): HTMLElement {
    const { style, image } = this.selection;
    const { graph } = this.editorUi.editor;
    const { shapeBackgroundColor, shapeForegroundColor, view } = graph;
    // Pictures have a background of their own.
    const key = image && style.shape === 'image' ? qzConstants.STYLE_IMAGE_BACKGROUND : qzConstants.STYLE_FILLCOLOR;

    // A function, so that the proposal follows the fill at the time of the call. The first
    // selected cell decides for all, and the usual fill stands in for a missing state or key.
    const getNewGradient = (): string => {
      const shade = getShade(view.getState(this.selection.cells[0])?.style[key] ?? shapeBackgroundColor);
      return isDrawnDark(graph) && shade === getShade(shapeBackgroundColor) ? MIDDLE_GRAY : shade;
    };
    // The callbacks of the colour options hide these two and the gradient, so all three must exist
    // before the option that controls them: first the selects, then the gradient, and the fill
    // last.
    const patterns = this.createFillStyleSelect();
    const direction = this.createGradientDirectionSelect();
    const gradient = this.createCellColorOption(
      qzResources.get('gradient'),
      qzConstants.STYLE_GRADIENTCOLOR,
      getNewGradient,
      color => {
        direction.hidden = !color || color === qzConstants.NONE;
      },
      color => {
        // The counterpart of the change handler in createFillStyleSelect, which removes the
        // gradient when a pattern is chosen.
        if (color !== qzConstants.NONE) changeStyles(this.editorUi, { fillStyle: null }, this.getCells());
      },
      shapeForegroundColor,
    );
    const color = this.createCellColorOption(
      qzResources.get('fill'),
      key,
      'default',
      value => {
        // The value 'default' counts as filled, as the theme then provides the colour.
        const isFilled = !!value && value !== qzConstants.NONE;
        patterns.hidden = !isFilled;
        gradient.hidden = !isFilled || !this.selection.gradient;
      },
      null,
      shapeBackgroundColor,
    );
    color.lastElementChild!.before(patterns);
    gradient.lastElementChild!.before(direction);
    container.append(color, gradient);
    return container;
  },

  /** How the fill is drawn; cells that look drawn by hand have more choices. */
  createFillStyleSelect(): HTMLSelectElement {
    const ui = this.editorUi;
    const select = this.createSelect(qzResources.get('fillStyle'), [], '');
    // Null differs from both kinds, so the first refresh fills the list, which is created empty.
    let kind: 'plain' | 'sketch' | null = null;
    const refresh = (): void => {
      // Asks for the current state rather than this.selection, since refresh also runs after later
      // changes to the model.
      const { style } = ui.getSelectionState();
      const present = String(style.sketch ?? '0') === '0' ? 'plain' : 'sketch';
      if (present !== kind) {
        const styles = present === 'sketch' ? Editor.roughFillStyles : Editor.fillStyles;
        select.replaceChildren(...translateChoices(styles).map(({ val, dispName }) => new Option(dispName, val)));
        kind = present;
      }
      // A gradient covers patterns, but for drawings by hand.
      const isCovered = kind === 'plain' && style.gradientColor;
      select.value = isCovered ? 'auto' : String(style.fillStyle ?? 'auto');
      // A value that the present list lacks leaves the select with no entry chosen, for example a
      // pattern for sketches on a cell that is plain again.
      if (select.selectedIndex < 0) select.value = 'auto';
      showMixedChoice(select, isMixed(ui, 'fillStyle', 'auto'));
    };
    select.addEventListener('change', () => {
      const fillStyle = select.value;
      // 'auto' and 'solid' go together with a gradient, so they leave it alone.
      const isPattern = fillStyle !== 'auto' && fillStyle !== 'solid';
      changeStyles(ui, isPattern ? { fillStyle, gradientColor: null } : { fillStyle }, this.getCells());
    });
    this.followModel(refresh);
    refresh();
    return select;
  },

  createGradientDirectionSelect(): HTMLSelectElement {
    const key = qzConstants.STYLE_GRADIENT_DIRECTION;
    const choices = gradientDirections.map(val => ({ val, dispName: qzResources.get(`gradient-${val}`) }));
    const value = this.selection.style[key] ?? DIRECTION_SOUTH;
    const select = this.createSelect(qzResources.get('gradientDirection'), choices, value);
    showMixedChoice(select, isMixed(this.editorUi, key, DIRECTION_SOUTH));
    select.addEventListener('change', () => {
      // The usual direction needs no key.
      const direction = select.value === DIRECTION_SOUTH ? null : select.value;
      changeStyles(this.editorUi, { [key]: direction }, this.getCells());
    });
    return select;
  },
});

type Fill = typeof fill;
declare module './StyleFormatPanel' {
  interface StyleFormatPanel extends Fill {}
}
extend(StyleFormatPanel, fill);
