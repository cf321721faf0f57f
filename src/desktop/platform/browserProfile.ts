import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';

/** Kinds of file systems, by Linux's numbers, that only this computer writes: ext, Btrfs, XFS, F2FS, ZFS, tmpfs, overlays. */
const ownFileSystems = new Set([0xef53, 0x9123683e, 0x58465342, 0xf2f52010, 0x2fc12fc1, 0x01021994, 0x794c7630]);

/**
 * A browser that was cut off leaves its profile locked, in the name of the computer. When that has another name since then,
 * the next browser takes the profile for that of another computer, and doesn't start.
 */
function removeLeftLock(profile: string): void {
  const lock = path.join(profile, 'SingletonLock');
  const owner = fs.readlinkSync(lock).replace(/-\d+$/, '');
  if (owner !== os.hostname() && ownFileSystems.has(fs.statfsSync(profile).type)) fs.unlinkSync(lock);
}

/**
 * Browsers show a page for good in the size that it once had. Windows begin in their own size: nothing in them would take
 * another one back.
 */
function forgetZoom(profile: string): void {
  const file = path.join(profile, 'Default', 'Preferences');
  const { partition, ...others } = JSON.parse(fs.readFileSync(file, 'utf8'));
  if (!partition?.per_host_zoom_levels) return;
  const { per_host_zoom_levels: _, ...rest } = partition;
  fs.writeFileSync(file, JSON.stringify({ ...others, partition: rest }));
}

/** Takes out of a browser's profile what would get in the way of the program. No browser may use it meanwhile. */
export function prepareProfile(profile: string): void {
  for (const step of [removeLeftLock, forgetZoom]) {
    try {
      step(profile);
    } catch {
      // A new profile has neither, and the browser mends a damaged one itself.
    }
  }
}
