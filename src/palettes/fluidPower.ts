/*
 * Registers the fluid power symbols from a table of titles and sizes. The title does double duty:
 * it is shown to the user, and the name of the shape is derived from it. Sizes are doubled on the
 * way, and every symbol shares one style.
 */
import { qzConstants } from '../core/util/qzConstants';
import { registerPalettes, type ShapeEntry, text } from '../editor/sidebar';
import { stencilEntry } from './parts/stencilEntries';
import { WIRES } from './parts/wires';

/**
 * The shape key has to stay last, because the name of the symbol is added right after its final
 * dot. Any key put behind it would become part of that name.
 */
const symbol = stencilEntry({
  style:
    `${qzConstants.STYLE_VERTICAL_LABEL_POSITION}=bottom;aspect=fixed;html=1;${qzConstants.STYLE_VERTICAL_ALIGN}=top;` +
    `fillColor=strokeColor;align=center;outlineConnect=0;${WIRES}shape=qzgraph.fluid_power.`,
  words: '',
});

/** The sizes below are those of small symbols. */
const SCALE = 2;

/**
 * Changing a title here also changes the shape that is looked up, so both have to be renamed
 * together. Width and height are given before scaling and in the proportions of the symbol, which
 * aspect=fixed then keeps when it is resized.
 */
const symbols: [title: string, width: number, height: number][] = [
  ['Pump, Fixed Displacement', 32, 30],
  ['Pump, Variable Displacement', 32, 30],
  ['Pump, Two Directions of Flow', 32, 30],
  ['Motor, Fixed Displacement', 32, 30],
  ['Motor, Variable Displacement', 32, 30],
  ['Motor, Two Directions of Flow', 32, 30],
  ['Compressor', 32, 30],
  ['Air Motor', 32, 30],
  ['Air Motor, Two Directions of Flow', 32, 30],
  ['Vacuum Pump', 32, 30],
  ['Rotary Actuator', 30, 30],
  ['Electric Motor', 30, 30],
  ['Combustion Engine', 30, 30],
  ['Cylinder, Single Acting', 65, 25],
  ['Cylinder, Single Acting with Spring', 65, 25],
  ['Cylinder, Double Acting', 65, 25],
  ['Cylinder, Double Rod', 80, 25],
  ['Cylinder, Adjustable Cushions', 65, 25],
  ['Cylinder, Magnetic Piston', 65, 25],
  ['Telescopic Cylinder', 70, 25],
  ['Pressure Intensifier', 60, 25],
  ['2/2 Valve, Push Button', 56, 30],
  ['2/2 Valve, Solenoid', 60, 30],
  ['3/2 Valve, Push Button', 56, 30],
  ['3/2 Valve, Roller', 56, 30],
  ['3/2 Valve, Solenoid', 60, 30],
  ['3/2 Valve, Pilot', 58, 30],
  ['4/2 Valve, Lever', 58, 30],
  ['4/2 Valve, Pedal', 58, 30],
  ['4/2 Valve, Solenoid', 60, 30],
  ['4/2 Valve, Two Solenoids', 64, 30],
  ['4/3 Valve, Closed Centre', 84, 30],
  ['4/3 Valve, Floating Centre', 84, 30],
  ['4/3 Valve, Tandem Centre', 84, 30],
  ['4/3 Valve, Open Centre', 84, 30],
  ['4/3 Valve, Lever with Detent', 82, 30],
  ['5/2 Valve, Solenoid', 60, 30],
  ['5/2 Valve, Two Solenoids', 64, 30],
  ['5/2 Valve, Two Pilots', 60, 30],
  ['Check Valve', 15, 25],
  ['Check Valve with Spring', 15, 30],
  ['Pilot Operated Check Valve', 25, 30],
  ['Shuttle Valve', 40, 20],
  ['Quick Exhaust Valve', 30, 30],
  ['Throttle', 20, 30],
  ['Adjustable Throttle', 25, 30],
  ['Throttle Check Valve', 35, 40],
  ['Flow Control Valve', 25, 30],
  ['Pressure Relief Valve', 35, 30],
  ['Pressure Reducing Valve', 35, 30],
  ['Sequence Valve', 35, 30],
  ['Pressure Switch', 30, 25],
  ['Filter', 30, 30],
  ['Filter with Bypass', 45, 30],
  ['Water Separator', 30, 30],
  ['Filter with Separator', 30, 30],
  ['Lubricator', 30, 30],
  ['Air Drier', 30, 30],
  ['Cooler', 30, 30],
  ['Heater', 30, 30],
  ['Air Preparation Unit', 45, 30],
  ['Accumulator', 15, 30],
  ['Accumulator, Spring Loaded', 15, 30],
  ['Air Receiver', 40, 15],
  ['Reservoir', 30, 15],
  ['Reservoir, Line Above Fluid', 30, 15],
  ['Pressurized Reservoir', 30, 20],
  ['Silencer', 20, 20],
  ['Exhaust', 15, 15],
  ['Compressed Air Supply', 15, 20],
  ['Hydraulic Supply', 15, 20],
  ['Manometer', 20, 30],
  ['Thermometer', 20, 30],
  ['Flow Meter', 20, 30],
  ['Level Indicator', 20, 20],
  ['Flow Indicator', 20, 30],
  ['Shut-Off Valve', 30, 15],
  ['Quick Coupling', 30, 15],
  ['Quick Coupling with Check Valves', 40, 15],
  ['Line Junction', 5, 5],
  ['Flexible Line', 40, 15],
  ['Limit Switch', 30, 20],
  ['Proximity Switch', 25, 25],
];

/**
 * Only case and spaces change on the way from title to name; commas, slashes and hyphens stay.
 * "2/2 Valve, Push Button" becomes "2/2_valve,_push_button", and its 56 by 30 becomes 112 by 60.
 * It takes replaceAll, since replace with a string would change the first space alone.
 */
const entries = (): ShapeEntry[] =>
  symbols.map(([title, width, height]) =>
    symbol(title, title.toLowerCase().replaceAll(' ', '_'), [width * SCALE, height * SCALE], { keys: '' }),
  );

// The entries function is passed without being called, so the table is turned into entries only
// when the palette asks for them.
registerPalettes({
  id: 'fluid_power',
  operation: 'addFluidPowerPalette',
  title: text('fluidPower'),
  group: 'engineering',
  palettes: [{ title: text('fluidPower'), entries }],
});
