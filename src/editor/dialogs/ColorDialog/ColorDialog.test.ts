/*
 * Checks which texts the colour field takes and what reaches the callback, that the picker follows
 * the field without rewriting it, and that the fill colour command replaces a word in a cell's
 * style. The list of recent colours is static, so it carries over from one dialog to the next.
 */
import { expect, test, vi } from 'vitest';
import { openWindow } from '../../ui/openWindow.testing';
import { ColorDialog } from './index';

test('typed colours', () => {
  const { ui } = openWindow();
  const refuse = vi.spyOn(ui, 'handleError').mockImplementation(() => {});
  const cases: [text: string, applied: string | null, hasDefault?: boolean][] = [
    ['red', '#FF0000'],
    ['abc', '#AABBCC'],
    ['a1b2c3', '#a1b2c3'],
    ['#Ab1', '#Ab1'],
    ['None', 'none'],
    ['transparent', 'none'],
    ['', '#000000'],
    ['no colour', null],
    ['#12', null],
    ['', 'default', true],
    ['Automatic', 'default', true],
    ['rgba(1, 2, 3, 0.5)', null],
    ['#12;x=1', null],
  ];
  // Without a default, an empty text gives black; with one, it gives the word "default" and not
  // the value "#ffffff".
  for (const [text, applied, hasDefault] of cases) {
    const apply = vi.fn();
    const dialog = new ColorDialog(ui, 'none', apply, null, hasDefault ? 'default' : null, '#ffffff');
    dialog.colorInput.value = text;
    dialog.doApply();
    // The text stands on both sides so that a failing case names itself.
    expect([text, apply.mock.calls[0]?.[0] ?? null]).toEqual([text, applied]);
  }
  // Four cases expect null. "default" is not recorded as recent, so the last two entries come from
  // "" and "transparent".
  expect(refuse).toHaveBeenCalledTimes(4);
  expect(ColorDialog.recentColors.slice(0, 2)).toEqual(['000000', 'none']);
});

test('the picker follows what is typed', () => {
  const { container, colorInput } = new ColorDialog(openWindow().ui, '#ff0000');
  const getHue = (): string => container.querySelector<HTMLElement>('.picker_sl')!.style.backgroundColor;
  // "#0" and the empty text leave the hue of the step before.
  const hues = ['#0', '#00f', 'lime', ''].map(text => {
    colorInput.value = text;
    colorInput.dispatchEvent(new Event('input'));
    return [getHue(), colorInput.value];
  });
  const [red, green, blue] = ['rgb(255, 0, 0)', 'rgb(0, 255, 0)', 'rgb(0, 0, 255)'];
  expect(hues).toEqual([
    [red, '#0'],
    [blue, '#00f'],
    [green, 'lime'],
    [green, ''],
  ]);
});

test('the commands for colours work on cells whose style holds a word instead of a colour', () => {
  const { graph, run, addVertex } = openWindow();
  const cell = addVertex('fillColor=inherit');
  graph.setSelectionCell(cell);
  run('fillColor');
  const input = document.querySelector<HTMLInputElement>('.geColorInput input')!;
  input.value = 'red';
  document.querySelector<HTMLElement>('.geColorDialog .gePrimaryBtn')!.click();
  expect(graph.getCurrentCellStyle(cell)['fillColor']).toBe('#FF0000');
  run('fillColor');
  expect(document.querySelector<HTMLElement>('.geColorTable button')!.title).toBe('#FF0000');
});
