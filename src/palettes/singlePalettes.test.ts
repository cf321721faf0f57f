import { expect, test } from 'vitest';
import type { qzCell } from '../core/model/qzCell';
import { openSidebar } from '../editor/sidebar/sidebar.testing';
import './aws';
import './ibm';
import './microsoft';
import './salesforce';

test.each([
  ['addIBMAnalyticsPalette', [80, 'mine ', null, 'html=1;image='], [80, 80], /^html=1;image=analytics\//],
  ['addAzure2ComputePalette', ['qzgraph.mine', 800, null, 'image='], [136, 136], /^image=[\w-]+\.svg;/],
  ['addAWS4DatabasePalette', [1, 1, 1, 60, 'qzgraph.aws4', null], [60, 60], /shape=qzgraph\.aws4\./],
  ['addAWS4GeneralResourcesPalette', [2, 1, 1, 60, 'qzgraph.aws4', null], [96, 96], /shape=qzgraph\.aws4\./],
  ['addAWS4bCostManagementPalette', [90, 120, 60], [90, 130], /shape=qzgraph\.aws4\./],
  ['addSalesforceProductPalette', [30, 90], [30, 90], /shape=qzgraph\.salesforce\./],
] as const)('%s makes shapes in the size and style that it is told', (operation, values, [width, height], style) => {
  const sidebar = openSidebar();
  sidebar.finishRegistration();
  const made: qzCell[] = [];
  sidebar.itemRecorder = cells => made.push(...cells);
  const content = document.createElement('div');
  sidebar.container.append(content);
  sidebar.addPalette = (_id, _title, _expanded, onInit) => {
    onInit!(content);
    return content;
  };
  (sidebar as any)[operation](...values);
  expect(made[0].geometry!.width).toBeCloseTo(width, 0);
  expect(made[0].geometry!.height).toBeCloseTo(height, 0);
  expect(made[0].style).toMatch(style);
  sidebar.itemRecorder = null;
  const isTagged = values.some(value => String(value).includes('mine'));
  expect(sidebar.getEntriesForTag('mine').length > 0).toBe(isTagged);
});
