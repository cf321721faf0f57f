import { extend, feature } from '../../../core/compose';
import { transaction } from '../../../core/model/transaction';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import type { qzCellState } from '../../../core/view/qzCellState';
import { showColor } from '../../ui/showColor';
import { changeStyles } from '../../ui/styleChanges';
import { isMixed } from '../mixedValues';
import { BaseFormatPanel, type PanelListener } from './BaseFormatPanel';

type Color = string | null | undefined;

const isColor = (color: Color): color is string => !!color && color !== qzConstants.NONE;

/** The colours that cells are seen with, by the keys that can refer to those of others. */
const getPaintedColor: Record<string, (state: qzCellState) => Color> = {
  [qzConstants.STYLE_FILLCOLOR]: ({ shape }) => shape?.fill,
  [qzConstants.STYLE_STROKECOLOR]: ({ shape }) => shape?.stroke,
  [qzConstants.STYLE_FONTCOLOR]: ({ text }) => text?.color,
};

const colorOptions = feature<BaseFormatPanel>()({
  /** A button that shows a colour and opens the colour dialog for it. */
  createColorButton(
    label: string,
    getColor: () => Color,
    apply: (color: string) => void,
    defaultColorValue?: string | null,
  ): { button: HTMLButtonElement; show: (color: Color) => void } {
    const button = document.createElement('button');
    button.type = 'button';
    button.className = 'geColorBtn';
    button.ariaLabel = label;
    const show = (value: Color): void => {
      showColor(button, value === 'default' ? defaultColorValue : value);
    };
    button.addEventListener('click', event => {
      event.preventDefault();
      const automatic = defaultColorValue ? 'default' : null;
      this.editorUi.pickColor(getColor() ?? qzConstants.NONE, apply, automatic, defaultColorValue);
    });
    show(getColor());
    return { button, show };
  },

  /**
   * A line with a check box that switches a colour on and off, and a button to choose it. `callbackFn` is told about
   * every colour that the line shows, so that others can come and go with it. Colours that `listener` hands over are
   * only shown. `defaultColor` is what switching on gives.
   */
  createColorOption(
    label: string,
    getColorFn: () => Color,
    setColorFn: (color: string) => void,
    defaultColor: string | (() => string),
    listener?: PanelListener | null,
    callbackFn?: ((color: Color) => void) | null,
    _reserved?: null,
    defaultColorValue?: string | null,
  ): HTMLElement {
    let color: Color = getColorFn();
    const apply = (value: string): void => {
      show(value);
      setColorFn(value);
    };
    const option = this.createOption(
      label,
      () => isColor(color),
      checked => {
        const initial = typeof defaultColor === 'function' ? defaultColor() : defaultColor;
        apply(checked ? initial : qzConstants.NONE);
      },
    );
    const checkbox = option.querySelector('input')!;
    const swatch = this.createColorButton(label, () => color, apply, defaultColorValue);
    const show = (value: Color): void => {
      color = value;
      checkbox.checked = isColor(value);
      swatch.button.hidden = !isColor(value);
      swatch.show(value);
      callbackFn?.(value);
    };
    show(color);
    if (listener) {
      listener.install?.(show);
      this.listeners.push(listener);
    }
    const row = document.createElement('div');
    row.className = 'geFormatRow geColorOption';
    row.append(option, swatch.button);
    return row;
  },

  /** The same for a colour in the style of the selected cells. `setStyleFn` joins in the change. */
  createCellColorOption(
    label: string,
    colorKey: string,
    defaultColor?: string | (() => string) | null,
    callbackFn?: ((color: Color) => void) | null,
    setStyleFn?: ((color: string) => void) | null,
    defaultColorValue?: string | null,
  ): HTMLElement {
    const ui = this.editorUi;
    const getColor = (): Color => {
      const { graph } = ui.editor;
      const [cell] = this.selection.cells;
      const state = graph.view.getState(cell);
      const color = (state && (graph.getShownValues(cell, colorKey)[0] as Color)) ?? null;
      // Cells of tables, for one, have the colours of the table.
      const isReference = isColor(color) && graph.isSpecialColor(color);
      return isReference ? qzUtils.rgba2hex(getPaintedColor[colorKey]?.(state!)) : color;
    };
    const setColor = (color: string): void => {
      transaction(ui.editor.graph.model, () => {
        changeStyles(ui, { [colorKey]: color }, this.getCells());
        setStyleFn?.(color);
      });
    };
    const follow: PanelListener = {
      install: apply =>
        this.followModel(() => {
          if (ui.editor.graph.view.getState(this.selection.cells[0])) apply(getColor(), true);
        }),
      // `followModel` has a record of its own.
      destroy: () => {},
    };
    const row = this.createColorOption(
      label,
      getColor,
      setColor,
      defaultColor ?? qzConstants.NONE,
      follow,
      callbackFn,
      null,
      defaultColorValue,
    );
    if (isMixed(ui, colorKey)) {
      row.querySelector('input')!.indeterminate = true;
      const button = row.querySelector('button')!;
      button.hidden = false;
      button.classList.add('geMixed');
      button.title = qzResources.get('mixedValues');
      button.setAttribute('aria-description', button.title);
    }
    return row;
  },
});

type ColorOptions = typeof colorOptions;
declare module './BaseFormatPanel' {
  interface BaseFormatPanel extends ColorOptions {}
}
extend(BaseFormatPanel, colorOptions);
