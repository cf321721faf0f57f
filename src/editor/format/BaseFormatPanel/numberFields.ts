import { extend, feature } from '../../../core/compose';
import type { Actions } from '../../ui/Actions';
import { isPressed } from '../../ui/shortcuts';
import { isTyped, readNumber, roundTo, showText } from '../fieldTexts';
import { standsForSeveral } from '../mixedValues';
import { BaseFormatPanel, type Refresh } from './BaseFormatPanel';

/** Where the steppers of a section end, from its left edge. */
const STEPPER_LINE = 228;
/** With the frame of the field. */
const STEPPER_WIDTH = 16;

/** Where the cells differ, a step leaves the field alone and tells by how much to change each of them. */
type Update = (event?: Event, difference?: number) => void;

function findHistoryCommand(actions: Actions, event: KeyboardEvent): string | undefined {
  const history = actions.getKeyBindings().filter(({ action }) => ['undo', 'redo'].includes(action));
  return history.find(keys => isPressed(keys, event))?.action;
}

const numberFields = feature<BaseFormatPanel>()({
  /**
   * Two small arrows that change the number in a field by a step, with Shift by ten. The arrow keys do the same. An
   * empty field gives way to 1 at the first step, unless `defaultValue` is set.
   */
  createStepper(
    input: HTMLInputElement,
    update: Update,
    step?: number | null,
    height?: number | null,
    _disableFocus?: boolean,
    defaultValue?: number | null,
    isFloat = false,
  ): HTMLElement {
    step ??= 1;
    height ??= 9;
    const change = (direction: 1 | -1, event: MouseEvent | KeyboardEvent): void => {
      const difference = direction * step * (event.shiftKey ? 10 : 1);
      if (standsForSeveral(input)) {
        update(event, difference);
        return;
      }
      const text = input.value || (direction > 0 ? '0' : String(defaultValue ?? 2));
      const value = readNumber(text, isFloat);
      if (Number.isNaN(value)) return;
      input.value = String(roundTo(value + difference, 6));
      update(event);
    };
    const addPart = (className: string, direction: 1 | -1): HTMLElement => {
      const part = document.createElement('div');
      part.className = className;
      part.style.height = `${height}px`;
      part.addEventListener('click', event => {
        event.stopPropagation();
        change(direction, event);
      });
      return part;
    };
    input.addEventListener('keydown', event => {
      if (event.key !== 'ArrowUp' && event.key !== 'ArrowDown') return;
      event.preventDefault();
      change(event.key === 'ArrowUp' ? 1 : -1, event);
    });
    const stepper = document.createElement('div');
    stepper.className = 'geBtnStepper';
    stepper.append(addPart('geBtnUp', 1), addPart('geBtnDown', -1));
    // The keyboard and the selected text stay where they are, for every field.
    stepper.addEventListener('mousedown', event => event.preventDefault());
    return stepper;
  },

  /**
   * Adds a field for numbers with a stepper, `right` pixels from the line at which the fields of a section end. Its
   * text holds the unit, which the caller writes.
   */
  addUnitInput(
    container: HTMLElement,
    _unit: string,
    right: number,
    width: number,
    update: Update,
    step?: number,
    _marginTop?: number,
    disableFocus?: boolean,
    isFloat?: boolean,
  ): HTMLInputElement {
    const input = document.createElement('input');
    input.type = 'text';
    input.inputMode = 'decimal';
    input.autocomplete = 'off';
    // A first click selects the number, as the Tab key does; a second one places the caret.
    input.addEventListener('focus', () => input.select());
    input.addEventListener('mousedown', event => {
      if (document.activeElement === input || event.button !== 0) return;
      event.preventDefault();
      input.focus();
    });
    const field = document.createElement('div');
    field.className = 'geUnitField';
    Object.assign(field.style, { left: `${STEPPER_LINE - right - width}px`, width: `${width + STEPPER_WIDTH}px` });
    field.append(input, this.createStepper(input, update, step, undefined, disableFocus, undefined, isFloat));
    container.classList.add('geWithField');
    container.append(field);
    return input;
  },

  /** A field whose text goes through two functions instead of a style key. */
  addGenericInput(
    container: HTMLElement,
    unit: string,
    right: number,
    width: number,
    readFn: () => unknown,
    writeFn: (text: string) => void,
  ): HTMLInputElement {
    const apply = (): void => {
      if (!isTyped(input)) return;
      writeFn(input.value);
      refresh(null, null, true);
    };
    const input = this.addUnitInput(container, unit, right, width, apply);
    const refresh: Refresh = (_sender, _event, force) => {
      if (force || document.activeElement !== input) showText(input, readFn() + unit);
    };
    this.addKeyHandler(input, refresh);
    input.addEventListener('change', apply);
    input.addEventListener('blur', apply);
    this.followModel(refresh);
    refresh();
    return input;
  },

  /**
   * Enter applies what is typed, since the field loses the keyboard; Escape brings back the former value before. Undo
   * and redo are the diagram's as long as nothing is typed.
   */
  addKeyHandler(input: HTMLElement, listener?: Refresh | null): void {
    input.addEventListener('keydown', event => {
      const step = findHistoryCommand(this.editorUi.actions, event);
      if (step && input instanceof HTMLInputElement && !isTyped(input)) {
        this.editorUi.actions.get(step)!.funct();
        listener?.(null, null, true);
        event.preventDefault();
        event.stopPropagation();
        return;
      }
      if (event.key !== 'Enter' && event.key !== 'Escape') return;
      if (event.key === 'Escape') listener?.(null, null, true);
      event.preventDefault();
      event.stopPropagation();
      this.format.focusDiagram();
    });
  },

  /** A caption below a field. */
  addLabel(div: HTMLElement, title: string, right: number, width = 61): HTMLElement {
    const label = document.createElement('div');
    label.className = 'geFieldCaption';
    label.textContent = title;
    label.title = title;
    Object.assign(label.style, { width: `${width}px`, left: `${240 - right - width}px` });
    div.append(label);
    return label;
  },
});

type NumberFields = typeof numberFields;
declare module './BaseFormatPanel' {
  interface BaseFormatPanel extends NumberFields {}
}
extend(BaseFormatPanel, numberFields);
