/** The colours of infographics: each row, bar or ring takes the next one of its series. */

export const MAIN = ['#10739E', '#F2931E', '#AE4132', '#23445D', '#12AAB5'] as const;
/** Belong to the main colours of the same rows. */
export const LIGHT = ['#64BBE2', '#F8C382', '#F08E81', '#5D7F99', '#61C6CE'] as const;
export const PALE = ['#B1DDF0', '#FCE7CD', '#FAD9D5', '#BAC8D3'] as const;
export const RAMP = ['#F2931E', '#F8C382', '#FCE7CD', '#BAC8D3', '#5D7F99', '#2F5B7C', '#23445D'] as const;
export const FOUR = MAIN.slice(0, 4);
/** With the light colour before the dark one. */
export const TEAL_FIRST = ['#10739E', '#F2931E', '#AE4132', '#12AAB5', '#23445D'] as const;

export const LOREM = 'Lorem ipsum dolor sit amet, consectetur adipisicing elit';
