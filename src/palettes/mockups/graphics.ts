/*
 * Lists the chart and picture widgets, each one shape without child cells; their sample data,
 * where given, stands in the style as numbers, colours and texts.
 */
import { ACCENT, widget } from './style';

/**
 * The line chart doesn't use this, because it needs the accent in `strokeColor3`.
 */
const CHART = `fillColor2=${ACCENT};fillColor3=#dddddd;strokeColor3=#666666;`;

/**
 * The pie chart gives three `parts` and three `partColors`, so a part added to one list calls for
 * a colour in the other.
 */
export const graphics = [
  widget('Bar Chart', 'graphics.barChart', [400, 200], CHART, 'graph diagram'),
  widget('Column Chart', 'graphics.columnChart', [400, 200], CHART, 'graph diagram bar'),
  widget(
    'Line Chart',
    'graphics.lineChart',
    [400, 200],
    `strokeColor3=${ACCENT};strokeColor4=#dddddd;`,
    'graph diagram',
  ),
  widget(
    'Pie Chart',
    'graphics.pieChart',
    [200, 200],
    'strokeColor=#ffffff;parts=10,20,35;partColors=#008cff,#66bbff,#c4c4c4;',
    'graph diagram slice',
  ),
  widget('Bubble Chart', 'graphics.bubbleChart', [400, 200], CHART, 'graph diagram'),
  widget('Plot Chart', 'graphics.plotChart', [400, 200], CHART, 'graph diagram scatter points'),
  widget('Gauge', 'graphics.gauge', [150, 150], 'gaugePos=25;', 'meter dial speed'),
  widget(
    'Gantt Chart',
    'graphics.ganttChart',
    [500, 300],
    `shapesColors=${ACCENT},#99ddff;mainText=Task,Project,Draft,Build,Test;`,
    'plan project timeline',
  ),
  widget('Image Placeholders', 'graphics.iconGrid', [200, 200], 'gridSize=3,3;', 'icon grid picture gallery'),
];
