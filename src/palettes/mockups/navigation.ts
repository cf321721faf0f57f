/*
 * Lists the navigation widgets, each one shape without child cells. Breadcrumb and step bar carry
 * their texts as a comma-separated list in the style, while the pagination borrows the link shape
 * and has a single label.
 */
import { ACCENT, widget } from './style';

/**
 * Labels can hold HTML, so the arrows of the pagination are written as entities. The vertical
 * scroll bar is the horizontal shape with its size swapped and `direction=north`.
 */
export const navigation = [
  widget(
    'Breadcrumb',
    'navigation.breadcrumb',
    [300, 30],
    'strokeColor=#c4c4c4;mainText=Layer 1,Layer 2,Layer 3;',
    'path trail',
  ),
  widget(
    'Step Bar',
    'navigation.stepBar',
    [300, 50],
    'strokeColor=#c4c4c4;fillColor=#666666;mainText=Step 1,Step 2,+Step 3,Step 4;',
    'wizard progress',
  ),
  widget(
    'Pagination',
    'text.link',
    [350, 30],
    'linkText=;fontColor=#1a73e8;fontStyle=4;fontSize=17;',
    'pages next previous',
    '&lt;&lt; Prev 1 2 3 4 5 6 7 8 9 10 Next &gt;&gt;',
  ),
  widget(
    'Page Control',
    'navigation.pageControl',
    [100, 30],
    'fillColor=#999999;strokeColor=#008cff;',
    'dots pages carousel',
  ),
  widget('Scroll Bar', 'navigation.scrollBar', [200, 20], `barPos=20;fillColor2=${ACCENT};`, 'horizontal scroll'),
  widget(
    'Vertical Scroll Bar',
    'navigation.scrollBar',
    [20, 200],
    `direction=north;barPos=80;fillColor2=${ACCENT};`,
    'vertical scroll',
  ),
  widget('Cover Flow', 'navigation.coverFlow', [400, 200], '', 'carousel gallery album'),
  widget('Map Navigator', 'navigation.mapNavigator', [60, 100], `fillColor2=${ACCENT};`, 'zoom pan'),
];
