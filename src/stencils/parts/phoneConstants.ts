/** What plug-ins call the style keys and values of the widgets for phones. */
const shared = {
  BUTTON_TEXT: 'buttonText',
  STYLE_TEXTCOLOR: 'textColor',
  STYLE_TEXTCOLOR2: 'textColor2',
  STYLE_STROKECOLOR2: 'strokeColor2',
  STYLE_FILLCOLOR2: 'fillColor2',
  BAR_POS: 'barPos',
  SELECTED: '+',
  STATE: 'buttonState',
  STATE_ON: 'on',
  STATE_OFF: 'off',
};

/** Those of the first generation. */
export const qzMockupC = {
  ...shared,
  STYLE_FILLCOLOR3: 'fillColor3',
  POINTER_POS: 'pointerPos',
  POINTER_BOTTOM: 'bottom',
  POINTER_TOP: 'top',
};

/** Those of the flat generation. */
export const qzIOS7C = {
  ...shared,
  MAIN_TEXT: 'mainText',
  SUB_TEXT: 'subText',
  STYLE_TEXTSIZE: 'textSize',
  SHAPE_IOS7_ACTION_DIALOG: 'qzgraph.ios7ui.actionDialog',
  SHAPE_IOS7_HOR_BUTTON_BAR: 'qzgraph.ios7ui.horButtonBar',
  SHAPE_IOS7_ICON: 'qzgraph.ios7ui.icon',
  SHAPE_IOS7_ICON_GRID: 'qzgraph.ios7ui.iconGrid',
  SHAPE_IOS7_PAGE_CONTROL: 'qzgraph.ios7ui.pageControl',
  SHAPE_IOS7_PHONE: 'qzgraph.ios7ui.phone',
  SHAPE_IOS7_SEARCH_BOX: 'qzgraph.ios7ui.searchBox',
  SHAPE_IOS7_URL: 'qzgraph.ios7ui.url',
};
