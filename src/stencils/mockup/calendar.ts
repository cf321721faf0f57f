import {
  BOX,
  each,
  fill,
  fillAndStroke,
  font,
  setFill,
  setStroke,
  shadowOff,
  stroke,
  textOf,
  when,
  write,
} from '../../editor/shapes/drawing';
import { split } from '../parts/lists';
import { widget } from './widget';

/** The month begins in the third column. */
const OFFSET = 2;
const DAYS = Array.from({ length: 31 }, (_, i) => i + 1);

/** The page of a month: its name, the days of the week and the days, one of them selected. */
export class qzShapeMockupCalendar extends widget({
  defaults: {
    mainText: 'January',
    subText: 'Mo,Tu,We,Th,Fr,Sa,Su',
    selectedDay: 17,
    textColor: '#666666',
    textColor2: '#ffffff',
    textSize: 13,
    strokeColor2: '#c4c4c4',
    fillColor2: '#008cff',
  },
  // Seven columns; the title and the days of the week above five rows
  lengths: (_, w, h) => ({ u: w / 7, v: h / 7 }),
  paint: [
    fillAndStroke(BOX),
    shadowOff,
    setStroke('strokeColor2'),
    stroke('M(0, v) L(w, v)'),
    setFill('strokeColor2'),
    fill('(0.65u, 0.3v) (0.65u, 0.7v) (0.4u, 0.5v) Z (6.35u, 0.3v) (6.35u, 0.7v) (6.6u, 0.5v) Z'),
    font('textSize', 'textColor'),
    write(textOf('mainText'), '(0.5w, 0.5v)'),
    each(
      ({ values, lengths: { u } }) => split(values.subText).map((text, i) => ({ text, x: (i + 0.5) * u })),
      write(textOf('text'), '(x, 1.5v)'),
    ),
    each(
      ({ values, lengths: { u, v } }) =>
        DAYS.map(day => {
          const place = OFFSET + day - 1;
          const isSelected = day === values.selectedDay;
          return {
            text: String(day),
            isSelected,
            color: isSelected ? values.textColor2 : values.textColor,
            x: ((place % 7) + 0.5) * u,
            y: (Math.floor(place / 7) + 2.5) * v,
            r: 0.45 * Math.min(u, v),
          };
        }),
      when(({ values }) => values.isSelected, setFill('fillColor2'), fill('ellipse(x − r, y − r, 2r, 2r)')),
      font('textSize', 'color'),
      write(textOf('text'), '(x, y)'),
    ),
  ],
  properties: { selectedDay: { dispName: 'Selected Day', type: 'int', min: 0, max: DAYS.length } },
}) {}
