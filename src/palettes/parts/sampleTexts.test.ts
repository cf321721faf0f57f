/*
 * Runs translateWidget on a nested widget and on a single shape, with two Russian words as the
 * only resources that the test adds.
 */
import { expect, test } from 'vitest';
import { qzResources } from '../../core/util/qzResources';
import { translateWidget } from './sampleTexts';

test('sample texts are translated wherever they stand; numbers, addresses and formats stay', () => {
  // Only the bare words are listed, so "Step 1" has to be taken apart into "Step" and " 1". The 7
  // in the list has no translation and stays.
  qzResources.parse('mockup.Item=Пункт\nmockup.Step=Шаг');
  const size = [10, 10] as const;
  const list = { style: 'fillColor=red;', size, value: '<ul style="margin: 0"><li>Item 1</li><li>a@b.c</li></ul>' };
  const bar = { style: 'mainText=Step 1,+Step 2,7;fillColor=red;', size };
  expect(translateWidget({ size, cells: [{ ...list, children: [{ ...bar, value: 'Item' }] }] })).toEqual({
    size,
    cells: [
      {
        ...list,
        value: '<ul style="margin: 0"><li>Пункт 1</li><li>a@b.c</li></ul>',
        children: [{ style: 'mainText=Шаг 1,+Шаг 2,7;fillColor=red;', size, value: 'Пункт' }],
      },
    ],
  });
  expect(translateWidget(bar)).toEqual({ ...bar, style: 'mainText=Шаг 1,+Шаг 2,7;fillColor=red;' });
});
