import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';

/** Resource keys with their lengths in seconds. */
const units = [
  ['years', 365 * 86_400],
  ['months', 30 * 86_400],
  ['days', 86_400],
  ['hours', 3600],
  ['minutes', 60],
] as const;

const timeSince = feature<EditorUi>()({
  /** The time that has passed as a number and a unit; null below a minute. */
  timeSince(date: Date): string | null {
    const seconds = Math.floor((Date.now() - date.getTime()) / 1000);
    const unit = units.find(([, length]) => Math.floor(seconds / length) > 1);
    if (unit) return `${Math.floor(seconds / unit[1])} ${qzResources.get(unit[0])}`;
    return seconds >= 60 ? `1 ${qzResources.get('minute')}` : null;
  },
});

type TimeSince = typeof timeSince;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends TimeSince {}
}
extend(EditorUi, timeSince);
