/** Names and masks in which dates are written, whatever the language of the program is. */
interface DateFormat {
  /**
   * Sunday comes first, as in getUTCDay: short names at 0 to 6, full ones at 7 to 13.
   */
  dayNames: string[];
  /**
   * Short names are at 0 to 11, full ones at 12 to 23, so September is at 8 and 20.
   */
  monthNames: string[];
  masks: Map<string, string>;
}

/** The three-letter names, then the full ones. */
const withShort = (names: string): string[] => {
  const full = names.split(' ');
  return [...full.map(name => name.slice(0, 3)), ...full];
};

/**
 * Every call makes new arrays and a new map, so changes to one format don't reach another. T and Z
 * are quoted in the ISO masks because they would be read as tokens otherwise.
 */
export const createDateFormat = (): DateFormat => ({
  dayNames: withShort('Sunday Monday Tuesday Wednesday Thursday Friday Saturday'),
  monthNames: withShort('January February March April May June July August September October November December'),
  masks: new Map([
    ['default', 'ddd mmm dd yyyy HH:MM:ss'],
    ['shortDate', 'm/d/yy'],
    ['mediumDate', 'mmm d, yyyy'],
    ['longDate', 'mmmm d, yyyy'],
    ['fullDate', 'dddd, mmmm d, yyyy'],
    ['shortTime', 'h:MM TT'],
    ['mediumTime', 'h:MM:ss TT'],
    ['longTime', 'h:MM:ss TT Z'],
    ['isoDate', 'yyyy-mm-dd'],
    ['isoTime', 'HH:MM:ss'],
    ['isoDateTime', "yyyy-mm-dd'T'HH:MM:ss"],
    ['isoUtcDateTime', "UTC:yyyy-mm-dd'T'HH:MM:ss'Z'"],
  ]),
});

/**
 * Longer runs win, so "mmmm" is one token and not four. Quoted parts match as a whole, which keeps
 * the letters in them from being replaced.
 */
const token = /d{1,4}|m{1,4}|yy(?:yy)?|([HhMsTt])\1?|[LloSZ]|"[^"]*"|'[^']*'/g;

const zone =
  /\b(?:[PMCEA][SDP]T|(?:Pacific|Mountain|Central|Eastern|Atlantic) (?:Standard|Daylight|Prevailing) Time|(?:GMT|UTC)(?:[-+]\d{4})?)\b/g;

const pad = (value: number, length = 2): string => String(value).padStart(length, '0');

/**
 * 1, 21 and 31 get "st", but 11 to 13 get "th". Last digits from 4 on have no entry and fall back
 * to "th" too.
 */
const getOrdinalSuffix = (day: number): string => {
  const isTeen = day >= 11 && day <= 13;
  return (!isTeen && ['th', 'st', 'nd', 'rd'][day % 10]) || 'th';
};

/**
 * The last match is the most telling: "GMT-0800 (Pacific Standard Time)" gives "PST", as only
 * capitals, digits and signs are kept. Without a match the name is empty.
 */
const getZoneName = (date: Date): string => (String(date).match(zone)?.at(-1) ?? '').replace(/[^-+\dA-Z]/g, '');

/** Writes a date in the form that the mask shows, in local or in universal time. */
export const formatDate = (date: Date, mask: string, utc: boolean, { dayNames, monthNames }: DateFormat): string => {
  // Minutes from local time to universal time, negative in the east: at -120, 10:00 universal time
  // is shown as 12:00.
  const offset = utc ? 0 : date.getTimezoneOffset();
  // Local time is read as the universal time of a moment that is as far away.
  const shown = new Date(date.getTime() - offset * 60_000);
  const day = shown.getUTCDate();
  const weekday = shown.getUTCDay();
  const month = shown.getUTCMonth();
  const year = String(shown.getUTCFullYear());
  const hours = shown.getUTCHours();
  const minutes = shown.getUTCMinutes();
  const seconds = shown.getUTCSeconds();
  const milliseconds = shown.getUTCMilliseconds();
  const half = hours < 12 ? 'am' : 'pm';
  const distance = Math.abs(offset);

  // Functions, so that only the parts that the mask names are worked out.
  const values: Record<string, () => string | number> = {
    d: () => day,
    dd: () => pad(day),
    ddd: () => dayNames[weekday],
    dddd: () => dayNames[weekday + 7],
    m: () => month + 1,
    mm: () => pad(month + 1),
    mmm: () => monthNames[month],
    mmmm: () => monthNames[month + 12],
    yy: () => year.slice(2),
    yyyy: () => year,
    // Midnight and noon both leave 0, which is written as 12.
    h: () => hours % 12 || 12,
    hh: () => pad(hours % 12 || 12),
    H: () => hours,
    HH: () => pad(hours),
    M: () => minutes,
    MM: () => pad(minutes),
    s: () => seconds,
    ss: () => pad(seconds),
    l: () => pad(milliseconds, 3),
    L: () => pad(milliseconds > 99 ? Math.round(milliseconds / 10) : milliseconds),
    t: () => half[0],
    tt: () => half,
    T: () => half[0].toUpperCase(),
    TT: () => half.toUpperCase(),
    // This needs the date itself, since the shown one has been moved.
    Z: () => (utc ? 'UTC' : getZoneName(date)),
    // The sign is the reverse of the offset's: -330 gives 5 * 100 + 30, written "+0530".
    o: () => (offset > 0 ? '-' : '+') + pad(Math.floor(distance / 60) * 100 + (distance % 60), 4),
    S: () => getOrdinalSuffix(day),
  };
  // A token without an entry is a quoted part, which only loses its quotes. The mask is gone
  // through once, so letters in inserted names aren't taken for tokens.
  return mask.replace(token, found => String(values[found]?.() ?? found.slice(1, -1)));
};
