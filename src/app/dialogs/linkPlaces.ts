/** Where links of an exported diagram can open, with the keys of the texts. */
export const linkPlaces = { auto: 'automatic', blank: 'openInNewWindow', self: 'openInThisWindow' };
