import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import type { ActionFunction } from '../../ui/Action';
import { changeStyles } from '../../ui/styleChanges';
import { isMixed } from '../mixedValues';
import { BaseFormatPanel, type PanelListener } from './BaseFormatPanel';

type StyleValue = string | number | null;

/** Where the absence of a key is one of the two states, callers write "null". */
const toStyleValue = (value: StyleValue | undefined, fallback: StyleValue): StyleValue =>
  value === 'null' ? null : (value ?? fallback);

const options = feature<BaseFormatPanel>()({
  /** A line with a check box. Values that `listener` hands over are only shown. */
  createOption(
    label: string,
    isCheckedFn: () => boolean,
    setCheckedFn: (checked: boolean, event?: Event) => void,
    listener?: PanelListener | null,
    fn?: ((row: HTMLElement) => void) | null,
  ): HTMLElement {
    const row = document.createElement('label');
    row.className = 'geFormatOption';
    row.title = label;
    const checkbox = document.createElement('input');
    checkbox.type = 'checkbox';
    const text = document.createElement('span');
    text.textContent = label;
    row.append(checkbox, text);

    const show = (value: boolean): void => {
      checkbox.checked = value;
    };
    show(isCheckedFn());
    checkbox.addEventListener('change', event => {
      if (isCheckedFn() !== checkbox.checked) setCheckedFn(checkbox.checked, event);
    });
    if (listener) {
      listener.install?.(show);
      this.listeners.push(listener);
    }
    fn?.(row);
    return row;
  },

  /**
   * A check box for a style key of the selected cells, or of `cells`. It is on while the key differs from
   * `disabledValue`. An `action` does the change itself; `fn` joins in it.
   */
  createCellOption(
    label: string,
    key: string,
    defaultValue: StyleValue,
    enabledValue?: StyleValue,
    disabledValue?: StyleValue,
    fn?: ((cells: qzCell[], value: StyleValue) => void) | null,
    action?: { funct: ActionFunction } | null,
    stopEditing = false,
    cells?: qzCell[] | null,
  ): HTMLElement {
    const ui = this.editorUi;
    const { graph } = ui.editor;
    const [on, off] = [toStyleValue(enabledValue, 1), toStyleValue(disabledValue, 0)];
    const isChecked = (): boolean => {
      const style = cells ? graph.getCommonStyle(cells) : ui.getSelectionState().style;
      return String(style[key] ?? defaultValue) !== String(off);
    };
    const setChecked = (checked: boolean): void => {
      if (stopEditing) graph.stopEditing(false);
      if (action) {
        action.funct();
        return;
      }
      const targets = cells ?? this.getCells();
      const value = checked ? on : off;
      transaction(graph.model, () => {
        changeStyles(ui, { [key]: value }, targets);
        fn?.(targets, value);
      });
    };
    const follow: PanelListener = {
      install: apply => this.followModel(() => apply(isChecked())),
      // `followModel` has a record of its own.
      destroy: () => {},
    };
    return this.createOption(label, isChecked, setChecked, follow, row => {
      if (!cells) row.querySelector('input')!.indeterminate = isMixed(ui, key, defaultValue);
    });
  },
});

type Options = typeof options;
declare module './BaseFormatPanel' {
  interface BaseFormatPanel extends Options {}
}
extend(BaseFormatPanel, options);
