/** Further styles of the widgets for drawings of user interfaces, by shape name. */

const each = (key: string, values: string): string[] => values.split(' ').map(value => `${key}=${value};`);

/**
 * Shared by horTabBar and wedgeBar, which get four samples each: tabStyle=block; to
 * tabStyle=halfCone;. The list for verTabBar is written out because it has only two of these
 * values.
 */
const tabs = each('tabStyle', 'block round cone halfCone');

/**
 * Where one key varies, the values stand in a single string that is split at spaces only, so a
 * value may contain commas: the parts "1 1,1 1,2,3,4" give parts=1;, parts=1,1; and
 * parts=1,2,3,4;. A value with a space in it has to be written as a full style instead. The two
 * keys of horSlider vary one at a time, which gives four samples rather than every pair. The
 * button bars are drawn once with the plus sign at the middle entry and once at the last.
 */
export const interfaceStyles: Record<string, string[]> = {
  'qzgraph.mockup.buttons.button': each('buttonStyle', 'round chevron'),
  'qzgraph.mockup.buttons.horButtonBar': ['mainText=A,+B,C;', 'mainText=A,B,+C;'],
  'qzgraph.mockup.buttons.verButtonBar': ['mainText=A,+B,C;', 'mainText=A,B,+C;'],
  'qzgraph.mockup.buttons.onOffButton': each('buttonState', 'on off'),
  'qzgraph.mockup.containers.accordion': ['mainText=A,B;', 'mainText=A,+B;'],
  'qzgraph.mockup.containers.horTabBar': tabs,
  'qzgraph.mockup.containers.verTabBar': each('tabStyle', 'block round'),
  'qzgraph.mockup.containers.marginRect': ['rectMargin=10;', 'rectMarginTop=20;rectMarginLeft=10;'],
  'qzgraph.mockup.forms.checkboxGroup': ['mainText=A,+B;'],
  'qzgraph.mockup.forms.radioGroup': ['mainText=A,+B;'],
  'qzgraph.mockup.forms.spinner': each('spinLayout', 'right left top bottom vertical horizontal'),
  'qzgraph.mockup.forms.horSlider': [...each('sliderStyle', 'basic fancy'), ...each('handleStyle', 'triangle handle')],
  'qzgraph.mockup.forms.wedgeBar': tabs,
  'qzgraph.mockup.graphics.pieChart': each('parts', '1 1,1 1,2,3,4'),
  'qzgraph.mockup.misc.rating': each('ratingStyle', 'star heart'),
  'qzgraph.mockup.misc.ruler': each('rulerOrient', 'down up'),
  'qzgraph.mockup.navigation.stepBar': ['mainText=A,+B,C;'],
  'qzgraph.mockup.text.bulletedList': each('bulletStyle', 'none number hyphen dot'),
  'qzgraph.mockup.text.callout': each('calloutStyle', 'line rect'),
  'qzgraph.android.tabBar': [
    'textColor=#666666;textColor2=#000000;textSize=11;strokeColor2=#cccccc;fillColor2=#ffffff;',
  ],
  'qzgraph.android.checkboxGroup': ['buttonText=A,+B;'],
  'qzgraph.android.radioGroup': ['buttonText=A,+B;'],
  'qzgraph.bootstrap.checkbox2': ['checked=1;checkedFill=#0085fc;checkedStroke=#ffffff;'],
  'qzgraph.bootstrap.radioButton2': ['checked=1;checkedFill=#0085fc;checkedStroke=#ffffff;'],
  'qzgraph.bootstrap.rangeInput': ['rangeStyle=rect;handleStyle=rect;'],
  'qzgraph.bootstrap.switch': ['checked=1;'],
  'qzgraph.gmdl.switch': each('buttonState', 'on off'),
  'qzgraph.gmdl.marginRect': ['rectMargin=10;'],
};
