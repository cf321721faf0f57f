/** Palettes for special fields, in the order in which the sidebar shows them. They load once the window stands. */
export {};
