/*
 * Checks that findChoice picks the right route for an edge style, whether its values are strings,
 * numbers or missing.
 */
import { expect, test } from 'vitest';
import { edgeRoutes, findChoice } from './lineChoices';

// The last style agrees with no route and gets 'straight' as the first entry.
test.each([
  ['orthogonal', { edgeStyle: 'orthogonalEdgeStyle', curved: '0' }],
  ['curved', { edgeStyle: 'orthogonalEdgeStyle', curved: 1 }],
  ['vertical', { edgeStyle: 'elbowEdgeStyle', elbow: 'horizontal' }],
  ['horizontal', { edgeStyle: 'elbowEdgeStyle', elbow: 'vertical' }],
  ['straight', { edgeStyle: 'none' }],
  ['straight', { edgeStyle: 'orthogonalEdgeStyle', noEdgeStyle: 1 }],
])('the button for routes shows %s for %o', (label, style) => {
  expect(findChoice(edgeRoutes, style, ['edgeStyle', 'elbow', 'curved', 'noEdgeStyle']).label).toBe(label);
});
