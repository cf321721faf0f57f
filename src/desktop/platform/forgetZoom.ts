import fs from 'node:fs';
import path from 'node:path';

/**
 * Browsers show a page for good in the size that it once had. Windows begin in their own size: nothing in them would take
 * another one back.
 */
export function forgetZoom(profile: string): void {
  const file = path.join(profile, 'Default', 'Preferences');
  try {
    const { partition, ...others } = JSON.parse(fs.readFileSync(file, 'utf8'));
    if (!partition?.per_host_zoom_levels) return;
    const { per_host_zoom_levels: _, ...rest } = partition;
    fs.writeFileSync(file, JSON.stringify({ ...others, partition: rest }));
  } catch {
    // A new profile has none, and the browser mends a damaged one itself.
  }
}
