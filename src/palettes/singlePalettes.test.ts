/*
 * Runs one palette operation per row with values chosen here and checks that the first cell of its
 * first entry has the expected size and style. The bare imports load the palette modules for their
 * side effects alone.
 */
import { expect, test } from 'vitest';
import { getPaletteCells, openSidebar } from '../editor/sidebar/sidebar.testing';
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
] as const)(
  '%s makes shapes in the size and style that it is told',
  async (operation, values, [width, height], style) => {
    const sidebar = openSidebar();
    sidebar.finishRegistration();
    const [[made]] = await getPaletteCells(sidebar, operation, ...values);
    // With precision 0, a difference below 0.5 passes.
    expect(made.geometry!.width).toBeCloseTo(width, 0);
    expect(made.geometry!.height).toBeCloseTo(height, 0);
    expect(made.style).toMatch(style);
    // Two rows carry mine in a value, 'mine ' and 'qzgraph.mine'; only they may leave entries
    // under that tag.
    const isTagged = values.some(value => String(value).includes('mine'));
    expect(sidebar.getEntriesForTag('mine').length > 0).toBe(isTagged);
  },
);
